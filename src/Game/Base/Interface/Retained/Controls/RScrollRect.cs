/*
 * Supplies a ScrollView as the element, which RScrollbar scrolls through Offset.
 */
using Engine.Interface;

namespace RUI;

public sealed class RScrollRect : RElement
{
    protected override Element Make() => new ScrollView();
}
