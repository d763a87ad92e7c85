namespace Veyra.Server.World;

/// <summary>
/// Marks a goal, on the map and in the street: a place, or something that moves. Width is the diameter of its ring in metres, or 0 for
/// none. Turn is the direction of its sign in degrees.
/// </summary>
readonly record struct Mark(Vector3 Place, SceneEntity? On = null, float Width = 0, bool IsOnMap = true, bool IsInStreet = true,
    MarkSign Sign = MarkSign.Ring, float Turn = 0, bool IsFollowed = false);
