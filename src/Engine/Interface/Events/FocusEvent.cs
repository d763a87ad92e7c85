/*
 * Focus.Set sends this last, after FocusOutEvent and the style classes.
 */
namespace Engine.Interface;

public sealed class FocusInEvent : ElementEvent;
