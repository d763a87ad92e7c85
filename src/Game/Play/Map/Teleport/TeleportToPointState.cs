namespace Veyra.Play.Map;

/// <summary>Parts of the camera's flight, in their order.</summary>
public enum TeleportToPointState { Init, Height, MoveToTarget, Lower, End }
