/*
 * Whether an element is shown; ResolvedStyle casts the style's number to it.
 */
namespace Engine.Interface;

public enum Display { Flex, None }
