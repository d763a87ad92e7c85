namespace Veyra.Server.World;

/// Where a goal is: a place, or somebody who moves. Metres tell how wide the ring there is, 0 for none; degrees, where the track leads from a gate.
readonly record struct Mark(Vector3 Place, SceneEntity? On = null, float Width = 0, bool IsOnMap = true, bool IsInStreet = true, bool IsGate = false, float? Onwards = null);
