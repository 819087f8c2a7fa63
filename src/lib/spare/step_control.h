#pragma once

#include <algorithm>
#include <string>

namespace lib {

// Steps 1 to maxStep, and the direction of the last request.
class StepControl {
public:
    explicit StepControl(int maxStep) : maxStep(maxStep) {}

    void forward() { go("forward", step + 1); }
    void backward() { go("backward", step - 1); }
    bool canForward() const { return step < maxStep; }
    bool canBackward() const { return step > 1; }
    void setStep(int value) { step = std::max(1, std::min(value, maxStep)); }
    int getStep() const { return step; }
    const std::string& getStatus() const { return status; }  // "", "forward" or "backward"

private:
    void go(const char* direction, int to) {
        status = direction;
        setStep(to);
    }
    int step = 1, maxStep;
    std::string status;
};

}  // namespace lib
