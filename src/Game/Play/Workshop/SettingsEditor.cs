using System.Reflection;
using Engine.Interface;

namespace Veyra.Play.Workshop;

/// Rows for the numbers, choices and switches of any settings. Numbers are written the same way in every language.
sealed class SettingsEditor(Element place)
{
    internal event Action? Changed;

    internal void Show(object? settings)
    {
        foreach (var row in place.Children.ToArray())
            place.TryRemove(row);
        place.Style.Display = settings == null ? Display.None : Display.Flex;
        if (settings != null)
            foreach (var property in SettingValue.Of(settings.GetType()))
                Add(settings, property);
    }

    void Add(object settings, PropertyInfo property)
    {
        var type = property.PropertyType;
        if (type == typeof(float) || type == typeof(int) || type == typeof(string))
            AddRow(property.Name, MakeField(settings, property));
        else if (type == typeof(bool) || type.IsEnum)
            AddRow(property.Name, MakeChoice(settings, property));
        else if (type.IsClass && type.Namespace == settings.GetType().Namespace)
            foreach (var inner in SettingValue.Of(type))
                Add(property.GetValue(settings)!, inner);
    }

    void AddRow(string name, Element control)
    {
        var row = new Element();
        row.AddClass("row");
        row.Style.Height = 34;
        var label = new Label { Text = string.Concat(name.Select(static (letter, i) => i > 0 && char.IsUpper(letter) ? $" {char.ToLowerInvariant(letter)}" : $"{letter}")) };
        label.AddClass("note");
        label.Style.Width = 250;
        control.Style.Width = 170;
        row.Add(label);
        row.Add(control);
        place.Add(row);
    }

    TextField MakeField(object settings, PropertyInfo property)
    {
        var field = new TextField();
        field.SetWithoutNotify(SettingValue.Write(settings, property));
        field.On<ValueChangedEvent<string>>(change =>
        {
            if (SettingValue.TryRead(settings, property, change.New))
                Changed?.Invoke();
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
            Changed?.Invoke();
        };
        return button;
    }
}
