/*
 * Puts the space between rows into each row's top margin as it is bound, and reports the same
 * value to the base list through RowSpace.
 */
using Engine.Interface;

namespace Veyra.Base.Interface;

/// <summary>A list of any length with equal spaces between its rows.</summary>
public class MListView : ListView
{
    float space;

    public Element content => ScrollView.ContentContainer;

    public float Space
    {
        get => space;
        set
        {
            space = value;
            RefreshItems();
        }
    }

    public Func<Element>? makeFunc { get => MakeItem; set => MakeItem = value; }

    public Action<Element, int>? bindAction
    {
        get;
        set
        {
            field = value;
            // The margin is set after the caller's action and so overrides any it set. A null
            // action leaves AddMargin alone.
            BindItem = value + AddMargin;
        }
    }

    protected override float RowSpace => space;

    public void AddMargin(Element element, int index) => element.Style.MarginTop = index == 0 ? 0 : space;

    protected override void ReadAttributes(Attributes from)
    {
        base.ReadAttributes(from);
        Space = from.Number("space");
        // Gives rows their margin even if no bindAction was set, without replacing one that was.
        BindItem ??= AddMargin;
    }
}
