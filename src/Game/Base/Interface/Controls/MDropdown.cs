/*
 * Shows the chosen option in a field and, on a click, opens a popup with one row per option. Open
 * attaches the popup to an ancestor, builds the rows, waits a frame for their layout and then lets
 * PlaceMenu position them. A click on a row goes through Choose and a click beside the menu
 * through Leave; both end in Close, which empties the menu again. The options must be set before
 * an index is selected, because SetOption checks the index against the current list.
 */
using Engine.Interface;

namespace Veyra.Base.Interface;

/// <summary>Shows the selected option and lets the player choose another from a menu.</summary>
public partial class MDropdown : Element
{
    public const string FieldUssName = "m-dropdown__field", ArrowUssName = "m-dropdown__arrow", PopupUssName = "m-dropdown__popup",
        MenuUssName = "m-dropdown__menu", MenuItemUssName = "m-dropdown__menu-item",
        MenuItemLabelProUssName = "m-dropdown__menu-item_labelpro",
        MenuItemLabelProLabelUssName = "m-dropdown__menu-item_labelpro_label",
        MenuItemLabelProBackgroundUssName = "m-dropdown__menu-item_labelpro_background",
        MenuItemMarkUssName = "m-dropdown__menu-item_check";

    const int SmallFontSize = 30;

    /// <summary>
    /// Shared by all dropdowns: Open stores the instance here, so that CloseOpen can close its menu
    /// without a reference to it.
    /// </summary>
    static MDropdown? open;

    readonly MLabelPro field = new() { Picking = Picking.Ignore };
    readonly Element arrow = new() { Picking = Picking.Ignore };
    readonly Element popup = new() { KeepsFocus = true };
    readonly ScrollView menu = new() { ScrollerVisibility = ScrollerVisibility.Hidden, WheelStep = 20 };
    /// <summary>
    /// Found on the first opening and kept until Dispose, which needs it to take the popup out
    /// again.
    /// </summary>
    Element? panelRoot;
    string[] optionList = [];
    /// <summary>
    /// May be shorter than the option list; rows without an entry keep the colour of their styles.
    /// </summary>
    Color[] optionColorList = [];
    int index, fontSet;
    bool isSmall;

    public MDropdown()
    {
        IsStop = true;
        AddClass("m-dropdown");
        field.AddClass(FieldUssName);
        arrow.AddClass(ArrowUssName);
        popup.AddClass(PopupUssName);
        menu.AddClass(MenuUssName);
        Add(field);
        Add(arrow);
        popup.Add(menu);
        popup.IsShown = false;
        popup.On<ClickEvent>(OnPopupClick);
        On<ClickEvent>(_ => Open().Forget());
    }

    /// <summary>Raised with the new index when the player has chosen another option.</summary>
    public event Action<int>? onChange;

    /// <summary>Plays the sound of the opening menu for a dropdown ID.</summary>
    public static Action<string>? PlayShowSound { get; set; }
    public static Action<string>? PlayClickSound { get; set; }
    public static Action<string>? PlayHideSound { get; set; }

    public string DropdownId { get; set; } = "";

    public float Space { get; set; }

    public ScrollView Menu => menu;

    public int fontSetId
    {
        get => fontSet;
        set => this.field.fontSetId = fontSet = value;
    }

    /// <summary>
    /// The size flag stays in force for later calls of the array overload, which doesn't touch it.
    /// This overload copies the list, while the other keeps the caller's array itself.
    /// </summary>
    public void SetOptionList(List<string> options, int index, string title = "", bool isSmall = false)
    {
        this.isSmall = isSmall;
        SetOptionList([.. options], index, title);
    }

    public void SetOptionList(string[] options, int index, string title = "")
    {
        optionList = options;
        SetOption(index);
        // Must follow SetOption, which writes the option's text into the same field. The title
        // replaces only that text; the index stays selected.
        if (!string.IsNullOrEmpty(title))
            SetTitle(title);
    }

    /// <summary>Selects an option. -1 selects none.</summary>
    public void SetOption(int index)
    {
        // The field keeps its text, so a title set earlier remains visible while no row is marked.
        if (index == -1)
        {
            this.index = -1;
            return;
        }
        // A rejected index leaves the old index and text in place. After a change to a shorter
        // list the old index can therefore lie past the end, which PlaceMenu checks for.
        if (index < 0 || index >= optionList.Length)
        {
            Log.Warning($"The option index in dropdown {Name} was out of range");
            return;
        }
        this.index = index;
        field.value = optionList[index];
    }

    public void SetOptionColorList(List<Color> colors) => optionColorList = [.. colors];

    public void SetTitle(string title) => field.value = title;

    public void SetTextColor(Color color) => field.SetTextColor(color);

    /// <summary>Closes the open dropdown menu. Returns false if there is none.</summary>
    public static bool CloseOpen()
    {
        // A dropdown that has been taken out of its tree counts as not open.
        if (open is not { Root: not null } dropdown)
            return false;
        dropdown.Leave();
        return true;
    }

    public void Dispose()
    {
        // Another dropdown may be the open one, and its entry must survive.
        if (open == this)
            open = null;
        panelRoot?.TryRemove(popup);
        panelRoot = null;
    }

    protected override void ReadAttributes(Attributes from)
    {
        base.ReadAttributes(from);
        DropdownId = from.Text("dropdown-id");
        fontSetId = from.Whole("font-set-id", 1);
        Space = from.Number("space");
        popup.Name = $"{Name}-popup";
    }

    async Task Open()
    {
        if (Root == null)
            return;
        panelRoot ??= FindPanelRoot();
        panelRoot.Add(popup);
        open = this;
        // The popup takes the size of the whole root, so that a click beside the menu hits the
        // popup and reaches OnPopupClick.
        popup.Style.Width = Root.Box.Width;
        popup.Style.Height = Root.Box.Height;
        popup.IsShown = true;
        // The rows must exist before the wait, since PlaceMenu reads the menu size that the layout
        // computes from them.
        BuildMenu();
        menu.Style.MinWidth = WorldBox.Width;
        // The size is only known after a layout, so the menu stays hidden until then.
        menu.Style.Visibility = Visibility.Hidden;
        await Frame.Next();
        PlaceMenu();
        PlayShowSound?.Invoke(DropdownId);
    }

    /// <summary>Places the menu centred below the field, or above it if there isn't enough room.</summary>
    void PlaceMenu()
    {
        var field = WorldBox;
        var menu = this.menu.Box;
        var room = popup.Box;
        // With a field from 900 to 960, a menu 300 high and a room of 1080, 1260 doesn't fit, so
        // the top becomes 600. If there is too little room above as well, it stops at 0.
        var top = field.Bottom + menu.Height <= room.Height ? field.Bottom : Math.Max(field.Y - menu.Height, 0);
        // Half the difference in width centres the menu: a field at 100 that is 200 wide and a
        // menu 260 wide give 70.
        var corner = popup.FromRoot(new Vector2(field.X + (field.Width - menu.Width) / 2, top));
        this.menu.Style.Left = corner.X;
        this.menu.Style.Top = corner.Y;
        this.menu.Style.Visibility = null;
        // With no option selected, or an index past the rows, there is nothing to scroll to or
        // focus.
        if (index < 0 || index >= this.menu.ContentContainer.Children.Count)
            return;
        var chosen = this.menu.ContentContainer.Children[index];
        this.menu.ScrollTo(chosen);
        // If the menu was opened with a key, the focus moves into it.
        if (Focus.Current == this)
            Focus.Set(chosen);
    }

    void BuildMenu()
    {
        menu.ContentContainer.Clear();
        for (var i = 0; i < optionList.Length; i++)
        {
            var item = MenuItem.Make();
            item.label.value = optionList[i];
            item.label.fontSetId = fontSet;
            if (i < optionColorList.Length)
                item.label.SetTextColor(optionColorList[i]);
            if (isSmall)
                item.label.SetFontSize(SmallFontSize);
            if (i == this.index)
                item.mark.IsShown = true;
            if (i > 0)
                item.root.Style.MarginTop = Space;
            // The handler needs its own copy, because the lambda would otherwise share the loop
            // variable and see its final value, optionList.Length.
            var index = i;
            item.root.On<ClickEvent>(e => Choose(index, e));
            menu.ContentContainer.Add(item.root);
        }
    }

    void Choose(int index, ClickEvent e)
    {
        e.Stop();
        // Written even if the option was already selected, because a title may have replaced its
        // text.
        field.value = optionList[index];
        var isNew = index != this.index;
        // Set before the event, because a handler that refuses the option selects the previous one again.
        this.index = index;
        if (isNew)
            onChange?.Invoke(index);
        Close();
        PlayClickSound?.Invoke(DropdownId);
    }

    void OnPopupClick(ClickEvent e)
    {
        // Clicks that come from the menu or its rows have another target and must not close the
        // popup here.
        if (e.Target != popup)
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
        // The focus has to move back before the rows are cleared, or the focused element would be
        // removed with them.
        if (popup.Holds(Focus.Current))
            Focus.Set(this);
        popup.IsShown = false;
        menu.ContentContainer.Clear();
    }

    /// <summary>
    /// Takes the nearest ancestor whose name starts with "canvas-", otherwise the root. Open has
    /// already made sure that there is a root.
    /// </summary>
    Element FindPanelRoot()
    {
        for (var above = Parent; above != null; above = above.Parent)
            if (above.Name.StartsWith("canvas-", StringComparison.Ordinal))
                return above;
        return Root!;
    }
}
