/*
 * Controls line wrapping; Normal must stay 0, the number for which TextElement wraps.
 */
namespace Engine.Interface;

public enum WhiteSpace { Normal, Nowrap }
