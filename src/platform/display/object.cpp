/*
 * Makes an object's token when first asked and hands it out weakly.
 */
#include "platform/basics/object.h"

namespace platform {

std::weak_ptr<Object*> Object::lifeToken() const {
    if (!token) token = std::make_shared<Object*>(const_cast<Object*>(this));
    return token;
}

}  // namespace platform
