namespace City.Neighbours;

/// <summary>
/// A person who lives in the city. <c>Clothes</c> names pieces of the wardrobe, <c>Idle</c> the animation of standing or sitting,
/// <c>Likes</c> the items that are welcome as gifts, and <c>Work</c> the sign of the house where the neighbour works. A strong neighbour
/// doesn't flee from cars.
/// </summary>
sealed record Neighbour(string Name, bool IsWoman, Temper Temper, Habit Habit, string Clothes, string Idle = "",
    string Likes = "101|102|103|104",
    string Work = "", bool IsStrong = false, int Health = 100);
