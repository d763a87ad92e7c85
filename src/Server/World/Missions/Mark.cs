namespace Veyra.Server.World;

/// Where a goal is: a place, or somebody who moves. Metres tell how wide the ring there is, 0 for none; degrees, where its sign points.
readonly record struct Mark(Vector3 Place, SceneEntity? On = null, float Width = 0, bool IsOnMap = true, bool IsInStreet = true, MarkSign Sign = MarkSign.Ring, float Turn = 0,
    bool IsFollowed = false);
