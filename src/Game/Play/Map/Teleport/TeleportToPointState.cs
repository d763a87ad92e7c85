namespace Veyra.Play.Map;

/// The parts of the flight over the city, in their order.
public enum TeleportToPointState { Init, Height, MoveToTarget, Lower, End }
