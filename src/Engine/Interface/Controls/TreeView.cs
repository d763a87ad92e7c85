/*
 * Shows a tree as a flat list by keeping one row, with its depth, for each entry whose ancestors
 * are all open. New roots or a changed open state rebuild these rows and hand their items to the
 * base list. The nested controller binds elements to rows by index, and a click goes back through
 * that index to the item and toggles it.
 */
namespace Engine.Interface;

/// <summary>A scrollable tree. Entries that have others below them are opened and closed with a click.</summary>
public class TreeView : ListView
{
    /// <summary>Units by which each level of the tree is indented.</summary>
    const float Indent = 24;

    readonly List<(TreeItem Item, int Depth)> rows = [];
    IReadOnlyList<TreeItem> roots = [];

    /// <summary>The entries of the highest level.</summary>
    public IReadOnlyList<TreeItem> RootItems { get => roots; set { roots = value; ListRows(); } }

    /// <summary>Returns the entry that a visible row shows.</summary>
    public TreeItem ItemAt(int row) => rows[row].Item;

    public void SetExpanded(TreeItem item, bool isExpanded)
    {
        if (item.IsExpanded == isExpanded)
            return;
        item.IsExpanded = isExpanded;
        ListRows();
    }

    protected override ListViewController MakeController() => new Rows(this);

    void ListRows()
    {
        rows.Clear();
        foreach (var root in roots)
            Add(root, 0);
        // ConvertAll keeps the order, so an index in the source is also an index in rows.
        ItemsSource = rows.ConvertAll(static row => row.Item);

        // Parents come before their children: an open A with child B, followed by C, gives (A, 0),
        // (B, 1), (C, 0).
        void Add(TreeItem item, int depth)
        {
            rows.Add((item, depth));
            if (item.IsExpanded)
                foreach (var child in item.Children)
                    Add(child, depth + 1);
        }
    }

    sealed class Rows(TreeView tree) : ListViewController(tree)
    {
        readonly Dictionary<Element, int> shown = [];

        public override Element MakeItem()
        {
            var row = base.MakeItem();
            row.IsStop = true;
            row.On<ClickEvent>(_ =>
            {
                // The index is looked up at the click, not captured when the element is made,
                // because BindItem can assign the element another one.
                var item = tree.ItemAt(shown[row]);
                tree.SetExpanded(item, !item.IsExpanded);
            });
            return row;
        }

        public override void BindItem(Element row, int index)
        {
            shown[row] = index;
            var (item, depth) = tree.rows[index];
            row.Style.PaddingLeft = depth * Indent;
            row.SetClass("tree__parent", item.Children.Count > 0);
            row.SetClass("open", item.IsExpanded);
            base.BindItem(row, index);
        }

        public override void DestroyItem(Element row)
        {
            shown.Remove(row);
            base.DestroyItem(row);
        }
    }
}
