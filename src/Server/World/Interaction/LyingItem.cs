namespace Veyra.Server.World;

/// <summary>An item on the ground. Turn is in degrees, GoneAt the Unix time in milliseconds at which it disappears.</summary>
sealed record LyingItem(int Item, Vector3 Place, float Turn, long GoneAt);
