/*
 * Distribution of children along the row or column, while Align works across it.
 */
namespace Engine.Interface;

public enum Justify { FlexStart, Center, FlexEnd, SpaceBetween, SpaceAround, SpaceEvenly }
