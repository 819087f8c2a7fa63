#include <nlohmann/json.hpp>
namespace platform { std::string f(){ nlohmann::json j; j["a"]=1; std::map<int,std::string> m; m[1]=j.dump(); return m[1]; } }
