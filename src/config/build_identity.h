#pragma once

// What this build is: told to the server with every request.
namespace config::build {

constexpr char applicationName[] = "Pomi Rollway";
constexpr char version[] = "1.0.678";
constexpr char appId[] = "com.pomivaroapp.pomi_rollway1.huawei";
constexpr char shareId[] = "pomi_rollway_ball";
constexpr char channelId[] = "00000000";
constexpr char buildDate[] = "20240423";
constexpr char time[] = "2024-04-23 17:59:26";
constexpr int daysWithoutPromotion = 4;

}  // namespace config::build
