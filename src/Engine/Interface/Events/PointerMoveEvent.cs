/*
 * Inherits travel through parents from ElementEvent and the enabled check from PointerEvent.
 */
namespace Engine.Interface;

public sealed class PointerMoveEvent : PointerEvent;
