namespace Veyra.Server.World;

/// Where a goal is: a place, or somebody who moves. Metres tell how wide the ring there is, 0 for none.
readonly record struct Mark(Vector3 Place, SceneEntity? On = null, float Width = 0, bool IsOnMap = true, bool IsInStreet = true, bool IsGate = false);
