/*
 * A disabled parent keeps this from the target, as EventTravel checks the path.
 */
namespace Engine.Interface;

public sealed class PointerUpEvent : PointerEvent;
