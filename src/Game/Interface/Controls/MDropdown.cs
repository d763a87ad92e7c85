/*
 * Shows the chosen option in a field and, on a click, opens a menu in a popup that covers the
 * whole panel root. Open attaches the popup, builds the items, waits a frame for their size and
 * then places the menu. From there either Choose takes an option or Leave closes without one, and
 * both end in Close. The static field open remembers which dropdown has its menu up, so that
 * CloseOpen can close it from outside. Owners should call Dispose, since the popup hangs outside
 * this element and wouldn't go with it.
 */
using Engine;
using Engine.Interface;

namespace Veyra.Framework.UI;

/// Shows one of several options and lets the player choose another from a menu.
public partial class MDropdown : Element
{
    public const string FieldUssName = "m-dropdown__field", ArrowUssName = "m-dropdown__arrow", PopupUssName = "m-dropdown__popup",
        MenuUssName = "m-dropdown__menu", MenuItemUssName = "m-dropdown__menu-item", MenuItemLabelProUssName = "m-dropdown__menu-item_labelpro",
        MenuItemLabelProLabelUssName = "m-dropdown__menu-item_labelpro_label",
        MenuItemLabelProBackgroundUssName = "m-dropdown__menu-item_labelpro_background", MenuItemMarkUssName = "m-dropdown__menu-item_check";

    const int SmallFontSize = 30;

    /// <summary>
    /// Shared by all dropdowns; set in Open and emptied in Close.
    /// </summary>
    static MDropdown? open;

    readonly MLabelPro _field = new() { Picking = Picking.Ignore };
    readonly Element _arrow = new() { Picking = Picking.Ignore };
    readonly Element _popup = new();
    readonly ScrollView _menu = new() { ScrollerVisibility = ScrollerVisibility.Hidden, WheelStep = 20 };
    /// <summary>
    /// Found at the first Open and kept. The popup stays attached there, hidden, between uses.
    /// </summary>
    Element? _panelRoot;
    string[] _optionList = [];
    Color[] _optionColorList = [];
    int _index, _fontSetId;
    bool _isSmall;

    public MDropdown()
    {
        IsStop = true;
        AddClass("m-dropdown");
        _field.AddClass(FieldUssName);
        _arrow.AddClass(ArrowUssName);
        _popup.AddClass(PopupUssName);
        _menu.AddClass(MenuUssName);
        Add(_field);
        Add(_arrow);
        _popup.Add(_menu);
        _popup.Style.Display = Display.None;
        _popup.On<ClickEvent>(OnPopupClick);
        On<ClickEvent>(_ => Open().Forget());
    }

    /// The new index, while the old one still holds.
    public event Action<int>? onChange;

    /// Play the sounds of a dropdown id.
    public static Action<string>? PlayShowSound { get; set; }
    public static Action<string>? PlayClickSound { get; set; }
    public static Action<string>? PlayHideSound { get; set; }

    public string DropdownId { get; set; } = "";

    public float Space { get; set; }

    public ScrollView Menu => _menu;

    /// <summary>
    /// Reaches the field at once, but the menu items only when the menu is next built.
    /// </summary>
    public int fontSetId
    {
        get => _fontSetId;
        set => _field.fontSetId = _fontSetId = value;
    }

    public void SetOptionList(List<string> options, int index, string title = "", bool isSmall = false)
    {
        _isSmall = isSmall;
        SetOptionList([.. options], index, title);
    }

    public void SetOptionList(string[] options, int index, string title = "")
    {
        // The array is kept, not copied. The title comes after the index, so it covers the
        // option's text while that option stays chosen.
        _optionList = options;
        SetOption(index);
        if (!string.IsNullOrEmpty(title))
            SetTitle(title);
    }

    /// -1 for none of them.
    public void SetOption(int index)
    {
        if (index == -1)
        {
            // The field keeps its present text; the menu will mark no option.
            _index = -1;
            return;
        }
        if (index < 0 || index >= _optionList.Length)
        {
            // The old index and text stay as they were.
            Log.Warning($"The option index in dropdown {Name} was out of range");
            return;
        }
        _index = index;
        _field.value = _optionList[index];
    }

    /// <summary>
    /// Matched to the options by index; options past the end of this list keep the colour of the
    /// sheets.
    /// </summary>
    public void SetOptionColorList(List<Color> colors) => _optionColorList = [.. colors];

    public void SetTitle(string title) => _field.value = title;

    public void SetTextColor(Color color) => _field.SetTextColor(color);

    /// Closes the menu that the player has opened; false if there is none.
    public static bool CloseOpen()
    {
        // A dropdown that has left the tree doesn't count as open.
        if (open is not { Root: not null } dropdown)
            return false;
        dropdown.Leave();
        return true;
    }

    public void Dispose()
    {
        if (open == this)
            open = null;
        _panelRoot?.TryRemove(_popup);
        _panelRoot = null;
    }

    protected override void ReadAttributes(Attributes from)
    {
        base.ReadAttributes(from);
        DropdownId = from.Text("dropdown-id");
        fontSetId = from.Whole("font-set-id", 1);
        Space = from.Number("space");
        _popup.Name = $"{Name}-popup";
    }

    async Task Open()
    {
        if (Root == null)
            return;
        _panelRoot ??= FindPanelRoot();
        _panelRoot.Add(_popup);
        // Together with the size of the whole root set next, this lets a click beside the menu
        // land on the popup and close it.
        open = this;
        (_popup.Style.Width, _popup.Style.Height) = (Root.Box.Width, Root.Box.Height);
        _popup.Style.Display = Display.Flex;
        BuildMenu();
        _menu.Style.MinWidth = WorldBox.Width;
        // Its size is known after a layout, so it stays unseen until then.
        _menu.Style.Visibility = Visibility.Hidden;
        await Frame.Next();
        PlaceMenu();
        PlayShowSound?.Invoke(DropdownId);
    }

    /// Below the field and in its middle; above it where there is no room.
    void PlaceMenu()
    {
        var (field, menu, room) = (WorldBox, _menu.Box, _popup.Box);
        // With the field from 440 to 500, a menu 300 high and room for 700, the bottom would be at
        // 800, so it goes above, to 140. It never starts higher than 0.
        var top = field.Bottom + menu.Height <= room.Height ? field.Bottom : Math.Max(field.Y - menu.Height, 0);
        var corner = _popup.FromRoot(new Vector2(field.X + (field.Width - menu.Width) / 2, top));
        (_menu.Style.Left, _menu.Style.Top, _menu.Style.Visibility) = (corner.X, corner.Y, null);
        // Brings the chosen option into view; the test covers -1 and an index past the items.
        if (_index >= 0 && _index < _menu.ContentContainer.Children.Count)
            _menu.ScrollTo(_menu.ContentContainer.Children[_index]);
    }

    void BuildMenu()
    {
        _menu.ContentContainer.Clear();
        for (var i = 0; i < _optionList.Length; i++)
        {
            var item = MenuItem.Make();
            item.label.value = _optionList[i];
            item.label.fontSetId = _fontSetId;
            if (i < _optionColorList.Length)
                item.label.SetTextColor(_optionColorList[i]);
            if (_isSmall)
                item.label.SetFontSize(SmallFontSize);
            if (i == _index)
                item.mark.Style.Display = Display.Flex;
            // A gap between items, so none before the first.
            if (i > 0)
                item.root.Style.MarginTop = Space;
            // The handler needs a copy: i is shared by all rounds of the loop and would be past
            // the end by the time of a click.
            var index = i;
            item.root.On<ClickEvent>(e => Choose(index, e));
            _menu.ContentContainer.Add(item.root);
        }
    }

    void Choose(int index, ClickEvent e)
    {
        e.Stop();
        // Done even when the same option is chosen again, as a title may stand in the field. In
        // that case onChange stays silent.
        _field.value = _optionList[index];
        if (index != _index)
            onChange?.Invoke(index);
        _index = index;
        Close();
        PlayClickSound?.Invoke(DropdownId);
    }

    void OnPopupClick(ClickEvent e)
    {
        // Clicks inside the menu also arrive here on their way up, but with another target.
        if (e.Target != _popup)
            return;
        e.Stop();
        Leave();
    }

    void Leave()
    {
        Close();
        PlayHideSound?.Invoke(DropdownId);
    }

    void Close()
    {
        open = null;
        // Moves the focus back before the popup is hidden, so that it doesn't stay on an item that
        // is about to go.
        if (_popup.Holds(Focus.Current))
            Focus.Set(this);
        _popup.Style.Display = Display.None;
        _menu.ContentContainer.Clear();
    }

    Element FindPanelRoot()
    {
        // The nearest ancestor with a "canvas-" name wins. The root is the fallback, and it exists
        // because Open has checked it.
        for (var above = Parent; above != null; above = above.Parent)
            if (above.Name.StartsWith("canvas-", StringComparison.Ordinal))
                return above;
        return Root!;
    }
}
