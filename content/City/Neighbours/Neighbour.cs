namespace City.Neighbours;

/// Somebody who lives in the city. Clothes are pieces of the wardrobe, Idle is how he stands or sits, Likes are things that he takes
/// as a gift. Who works somewhere has the sign of that house, and
/// who is strong doesn't flee from cars. Health is how much harm he bears.
sealed record Neighbour(string Name, bool IsWoman, Temper Temper, Habit Habit, string Clothes, string Idle = "", string Likes = "101|102|103|104",
    string Work = "", bool IsStrong = false, int Health = 100);
