/*
 * Builds one row of the dropdown menu, a root holding a label and a selection mark, which
 * BuildMenu then fills, wires to a click and adds to the menu.
 */
using Engine.Interface;

namespace Veyra.Base.Interface;

public partial class MDropdown
{
    public readonly record struct MenuItem(Element root, MLabelPro label, Element mark)
    {
        internal static MenuItem Make()
        {
            // The label and the mark ignore picking, so that a click on them goes to the root,
            // where BuildMenu attaches its handler.
            var item = new MenuItem(new Element { IsStop = true }, new MLabelPro { Picking = Picking.Ignore },
                new Element { Picking = Picking.Ignore });
            item.label.AddClass(MenuItemLabelProUssName);
            item.label.label.AddClass(MenuItemLabelProLabelUssName);
            item.label.background.AddClass(MenuItemLabelProLabelUssName);
            item.label.background.AddClass(MenuItemLabelProBackgroundUssName);
            item.mark.IsShown = false;
            item.root.Add(item.label);
            item.root.Add(item.mark);
            item.root.AddClass(MenuItemUssName);
            item.mark.AddClass(MenuItemMarkUssName);
            return item;
        }
    }
}
