namespace Veyra.Play.Settings;

/// <summary>Base class for a page of the settings: sections with rows. A change in a row takes effect and is stored at once.</summary>
public abstract class BaseSettingCreate
{
    readonly List<UIWidget> made = [];
    MScrollView? root;

    /// <summary>Titles of the sections from top to bottom, each with the functions that create its rows.</summary>
    private protected abstract IEnumerable<(string Title, IEnumerable<Func<Task<UIWidget?>>> Rows)> Sections { get; }

    public async Task CreateSettingAsync(MScrollView root)
    {
        this.root = root;
        foreach (var (title, rows) in Sections)
        {
            if (!Keep(await UIManager.CreateWidget<SettingsListWidget>(), out var section))
                return;
            section.View.titleLabel.Text = title;
            section.ShowWarning(false);
            root.AddElement(section.RootElement!);
            foreach (var make in rows)
            {
                if (!Keep(await make(), out var row))
                    return;
                section.View.settingsListGroup.Add(row.RootElement!);
            }
            OnSectionMade(section);
        }
    }

    /// <summary>Removes the rows. Stops the creation of the page if it is still going on.</summary>
    public void ClearSetting()
    {
        root?.content.Clear();
        root = null;
        MuiUtil.ClearWidgets(made);
    }

    private protected virtual void OnSectionMade(SettingsListWidget section) { }

    private protected static Func<Task<UIWidget?>> Slider(string label, int value, int minimum, int maximum, Action<int> onDrag,
        Action<int> onEnd) => async () =>
    {
        var row = await UIManager.CreateWidget<SettingsSilderWidget>();
        row?.SetInitValue(value, label, onDrag, onEnd, minimum, maximum);
        return row;
    };

    private protected static Func<Task<UIWidget?>> Choice(string label, string[] options, int selected, Action<int> onChange,
        Action<SettingsDropWidget>? made = null) => async () =>
    {
        var row = await UIManager.CreateWidget<SettingsDropWidget>();
        if (row == null)
            return null;
        row.View.sectionDropdown.SetOptionList(options, selected);
        row.SetInitValue(label, onChange);
        made?.Invoke(row);
        return row;
    };

    /// <summary>Returns false if the widget is null or the page has been left in the meantime.</summary>
    bool Keep<T>(T? widget, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out T? kept) where T : UIWidget
    {
        kept = null;
        if (widget == null)
            return false;
        if (root == null)
        {
            widget.Clear();
            return false;
        }
        made.Add(kept = widget);
        return true;
    }
}
