/*
 * Focus.Set sends this when Focus.Current already holds the new element.
 */
namespace Engine.Interface;

public sealed class FocusOutEvent : ElementEvent;
