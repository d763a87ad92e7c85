/*
 * Selects whether an overlong unwrapped line ends in an ellipsis; Clip must stay 0, which
 * TextElement tests.
 */
namespace Engine.Interface;

public enum TextOverflow { Clip, Ellipsis }
