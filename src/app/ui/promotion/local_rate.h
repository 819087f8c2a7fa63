#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "app/ui/psd_ui_manager.h"
#include "lib/ui/popup.h"
#include "platform/dialogs/text_box.h"

namespace app {

class MyScene;

// Asks whether the game is liked. Who does not like it can write to the maker; what was typed is kept in the file
// "input_tmp" until it has arrived.
class LocalRate {
public:
    struct Options {
        std::function<void()> onLike;
        std::function<void()> onDislikeCompelte;  // a letter has arrived
    };
    // One for the whole run, which asks at every call.
    static LocalRate& create(MyScene& context, Options options);
    explicit LocalRate(MyScene& context, Options options = {});
    ~LocalRate();

    void showPopup(MyScene& context, Options options);  // the question
    void onDislike(const std::string& language);        // the form

private:
    struct Form;
    void loadUserInput();
    void saveUserInput() const;
    void clearInputContent();
    void showOrHideInputFields(bool visible);
    void addTexts(Form& form, const std::string& language);
    void addInput(Form& form, int number, const std::string& key, const std::string& language);
    void closeDislikeView();
    void submit();
    void sendLetter(std::vector<std::pair<std::string, std::string>> right);
    void failed();

    MyScene* ctx;
    Options options;
    std::map<std::string, std::string> inputInfo;
    platform::Ref<Form> form;
    std::vector<platform::Ref<platform::TextBox>> fields;
    bool isSending = false;
};

}  // namespace app
