using System.Reflection;
using Engine.Interface;

namespace Veyra.Play.Workshop;

/// Rows for the numbers, choices and switches of any settings. Numbers are written the same way in every language.
sealed class SettingsEditor(Element place)
{
    readonly List<(Element Row, Func<bool> IsShown)> rows = [];

    internal event Action? Changed;

    internal void Show(object? settings)
    {
        foreach (var row in place.Children.ToArray())
            place.TryRemove(row);
        rows.Clear();
        place.Style.Display = settings == null ? Display.None : Display.Flex;
        if (settings != null)
            foreach (var property in SettingValue.Of(settings.GetType()))
                Add(settings, property);
        ShowRows();
    }

    /// What depends on another setting comes and goes with it.
    void ShowRows()
    {
        foreach (var (row, isShown) in rows)
            row.Style.Display = isShown() ? Display.Flex : Display.None;
    }

    void Report()
    {
        ShowRows();
        Changed?.Invoke();
    }

    void Add(object settings, PropertyInfo property)
    {
        var type = property.PropertyType;
        if (type == typeof(float) || type == typeof(int) || type == typeof(string))
            AddRow(settings, property, MakeField(settings, property));
        else if (type == typeof(bool) || type.IsEnum)
            AddRow(settings, property, MakeChoice(settings, property));
        else if (type.IsClass && type.Namespace == settings.GetType().Namespace)
            foreach (var inner in SettingValue.Of(type))
                Add(property.GetValue(settings)!, inner);
    }

    void AddRow(object settings, PropertyInfo property, Element control)
    {
        var row = new Element();
        row.AddClass("row");
        row.Style.Height = 34;
        var label = new Label { Text = string.Concat(property.Name.Select(static (letter, i) => i > 0 && char.IsUpper(letter) ? $" {char.ToLowerInvariant(letter)}" : $"{letter}")) };
        label.AddClass("note");
        label.Style.Width = 250;
        control.Style.Width = 170;
        row.Add(label);
        row.Add(control);
        place.Add(row);
        rows.Add((row, () => SettingValue.IsShown(settings, property)));
    }

    TextField MakeField(object settings, PropertyInfo property)
    {
        var field = new TextField();
        field.SetWithoutNotify(SettingValue.Write(settings, property));
        field.On<ValueChangedEvent<string>>(change =>
        {
            if (SettingValue.TryRead(settings, property, change.New))
                Report();
        });
        return field;
    }

    Button MakeChoice(object settings, PropertyInfo property)
    {
        var button = new Button { Text = $"{property.GetValue(settings)}" };
        button.AddClass("button");
        button.Style.Height = 30;
        button.Style.FontSize = 15;
        button.Clicked += () =>
        {
            object[] choices = property.PropertyType == typeof(bool) ? [false, true] : [.. Enum.GetValues(property.PropertyType).Cast<object>()];
            property.SetValue(settings, choices[(Array.IndexOf(choices, property.GetValue(settings)) + 1) % choices.Length]);
            button.Text = $"{property.GetValue(settings)}";
            Report();
        };
        return button;
    }
}
