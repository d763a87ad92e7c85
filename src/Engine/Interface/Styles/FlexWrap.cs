/*
 * Whether children that don't fit continue on another line, as in CSS.
 */
namespace Engine.Interface;

public enum FlexWrap { Nowrap, Wrap }
