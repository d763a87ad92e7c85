namespace Veyra.Server.World;

/// <summary>An action on something that a mission has put up. By is null if no player of the mission did it.</summary>
readonly record struct Deed(DeedKind Kind, RunPlayer? By, SceneEntity What);

enum DeedKind
{
    Touched,
    Taken,
    Killed,
}
