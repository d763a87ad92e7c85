namespace Veyra.Server.World;

/// <summary>
/// Signs that show a goal in the street, as rows of the table LegendInfo: a ring on the ground, or the arrows of a race track.
/// </summary>
enum MarkSign { Ring = 51, Turn, Finish, Ahead }
