namespace Veyra.Server.World;

/// <summary>
/// An action on something that a mission has put up. <c>By</c> is the player who did it, or null if that was no player of the mission.
/// </summary>
readonly record struct Deed(DeedKind Kind, RunPlayer? By, SceneEntity What);

enum DeedKind
{
    Touched,
    Taken,
    Killed,
}
