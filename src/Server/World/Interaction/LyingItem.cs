namespace Veyra.Server.World;

/// <summary>Something that lies on the ground, turned by so many degrees. It disappears at a time of the calendar, in milliseconds.</summary>
sealed record LyingItem(int Item, Vector3 Place, float Turn, long GoneAt);
