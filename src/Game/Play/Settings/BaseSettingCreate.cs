namespace Veyra.Play.Settings;

/// <summary>
/// Base class for a page of the settings. A page has sections with rows, and each change takes effect and is saved at once.
/// </summary>
public abstract class BaseSettingCreate
{
    readonly List<UIWidget> made = [];
    MScrollView? root;

    /// <summary>The page's sections from top to bottom: a title, and functions that create the rows.</summary>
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

    /// <summary>Removes the page's rows. If the page is still being created, this stops it.</summary>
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

    /// <summary>Keeps a created widget. Returns false if it is null or the page has been closed in the meantime.</summary>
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
