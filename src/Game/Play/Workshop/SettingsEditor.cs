/*
 * Builds rows of controls for a settings object by reflection and writes each edit straight back
 * into that object. Show clears the rows and lets AddAll walk the properties, going down into
 * nested settings and lists, while SettingValue lists the properties, converts text and decides
 * what is visible. A text edit that can be read only refreshes visibility and raises Changed.
 * Buttons do the same and then rebuild the rows through Show, since they can change other values
 * or the number of rows.
 */
using System.Collections;
using System.Reflection;
using CitySim.Workshop;
using Engine.Interface;

namespace Veyra.Play.Workshop;

/// <summary>
/// Creates an editor for any settings object, with a row for each number, choice, switch or list. The frame is hidden if there are no
/// settings.
/// </summary>
sealed class SettingsEditor(Element place, Element? frame = null)
{
    /// <summary>
    /// Each test reads the settings when it is called, so ShowRows can run again after an edit
    /// without a rebuild.
    /// </summary>
    readonly List<(Element Row, Func<bool> IsShown)> rows = [];
    /// <summary>
    /// What the buttons rebuild. They read it after Report, so if a handler of Changed has shown
    /// another object, that one stays.
    /// </summary>
    object? shown;

    internal event Action? Changed;

    /// <summary>Returns the buttons to show above a settings object. Each has the name of its row, a caption and an action.</summary>
    internal Func<object, IEnumerable<(string Name, string Text, Action Pressed)>> ButtonsFor { get; init; } = static _ => [];

    internal void Show(object? settings)
    {
        shown = settings;
        foreach (var row in place.Children.ToArray())
            place.TryRemove(row);
        rows.Clear();
        (frame ?? place).IsShown = settings != null;
        if (settings != null)
            AddAll(settings, static () => true);
        // AddRow only stores the tests, so they have to run once for the new rows.
        ShowRows();
    }

    /// <summary>Shows or hides rows whose condition depends on other settings.</summary>
    void ShowRows()
    {
        foreach (var (row, isShown) in rows)
            row.IsShown = isShown();
    }

    /// <summary>
    /// Visibility is updated first, so handlers of Changed find rows that match the new values.
    /// </summary>
    void Report()
    {
        ShowRows();
        Changed?.Invoke();
    }

    /// <summary>
    /// Adds the buttons of one settings object, then its properties. Each property is shown only if
    /// isOuterShown holds too, so hiding a nested object hides the rows below it at any depth.
    /// </summary>
    void AddAll(object settings, Func<bool> isOuterShown)
    {
        foreach (var (name, text, pressed) in ButtonsFor(settings))
            AddRow(name, MakeButton(text, () =>
            {
                pressed();
                Report();
                Show(shown);
            }), isOuterShown);
        foreach (var property in SettingValue.Of(settings.GetType()))
        {
            // One property can add several rows or none. With 5 rows before it, a list of 3
            // choices adds a header and 3 elements, and rows[5..] are the 4 to disable.
            var first = rows.Count;
            Add(settings, property, () => isOuterShown() && SettingValue.IsShown(settings, property));
            if (property.IsDefined(typeof(ReadOnlyFieldAttribute)))
                foreach (var (row, _) in rows[first..])
                    row.IsEnabled = false;
        }
    }

    void Add(object settings, PropertyInfo property, Func<bool> isShown)
    {
        // The type picks the control, and a type that fits no branch gets no row. Nested objects
        // must exist already, and only classes from the namespace of their owner are walked.
        var type = property.PropertyType;
        if (type == typeof(float) || type == typeof(int) || type == typeof(string) || type == typeof(Vector2) || type == typeof(Vector3))
            AddRow(property.Name, MakeField(settings, property), isShown);
        else if (type == typeof(bool) || (Nullable.GetUnderlyingType(type) ?? type).IsEnum)
            AddRow(property.Name,
                MakeChoice(type, () => property.GetValue(settings), value => property.SetValue(settings, value)), isShown);
        else if (property.GetValue(settings) is IList list)
            AddList(list, type.GetGenericArguments()[0], property.Name, settings.GetType().Namespace!, isShown);
        else if (type.IsClass && type.Namespace == settings.GetType().Namespace)
            AddAll(property.GetValue(settings)!, isShown);
    }

    /// <summary>Adds the elements of a list, with buttons that change their number.</summary>
    void AddList(IList list, Type kind, string name, string home, Func<bool> isShown)
    {
        var isChoice = kind.IsEnum || kind == typeof(bool);
        if (!isChoice && kind.Namespace != home)
            return;
        var count = new Element();
        count.AddClass("row");
        count.Add(MakeButton("-", () => Resize(isMore: false)));
        count.Add(MakeButton("+", () => Resize(isMore: true)));
        AddRow(name, count, isShown);
        // The closures need a number of their own for each pass. They would share i, which ends at
        // list.Count, outside the list.
        for (var i = 0; i < list.Count; i++)
            if (i is var number && isChoice)
                AddRow($"{number + 1}", MakeChoice(kind, () => list[number]!, value => list[number] = value), isShown);
            else
                AddAll(list[number]!, isShown);

        void Resize(bool isMore)
        {
            // A new choice starts as the last one, such as true for bool. Other kinds need a
            // constructor without parameters. Removal takes the last element and leaves an empty
            // list as it is.
            if (isMore)
                list.Add(isChoice ? ChoicesOf(kind)[^1] : Activator.CreateInstance(kind));
            else if (list.Count > 0)
                list.RemoveAt(list.Count - 1);
            Report();
            Show(shown);
        }
    }

    void AddRow(string name, Element control, Func<bool> isShown)
    {
        var row = new Element();
        row.AddClass("row");
        (row.Style.Height, row.Style.PaddingLeft, row.Style.PaddingRight) = (34, 12, 12);
        // Splits the name before each capital after the first letter: "RoadWidth" becomes "Road
        // width".
        var words = name.Select(static (letter, i) => i > 0 && char.IsUpper(letter) ? $" {char.ToLowerInvariant(letter)}" : $"{letter}");
        var label = new Label { Text = string.Concat(words) };
        label.AddClass("note");
        label.Style.Width = 310;
        (control.Style.Width, control.Style.Height, control.Style.FontSize) = (180, 30, 15);
        (control.Style.PaddingTop, control.Style.PaddingBottom, control.Style.MarginLeft, control.Style.MarginRight) = (0, 0, 0, 0);
        row.Add(label);
        row.Add(control);
        place.Add(row);
        rows.Add((row, isShown));
    }

    /// <summary>
    /// Text that can't be read leaves the setting at its last valid value. The rows aren't rebuilt
    /// here, because that would replace the field while someone types in it.
    /// </summary>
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

    /// <summary>
    /// Each press moves to the next choice and wraps round: for true, (1 + 1) % 2 gives 0, which is
    /// false. A value that isn't listed has index -1 and moves to the first choice.
    /// </summary>
    Button MakeChoice(Type type, Func<object?> get, Action<object?> set)
    {
        var choices = ChoicesOf(type);
        return MakeButton($"{get() ?? "As usual"}", () =>
        {
            set(choices[(Array.IndexOf(choices, get()) + 1) % choices.Length]);
            Report();
            // The value may be a preset that changes other settings as well.
            Show(shown);
        });
    }

    /// <summary>
    /// A nullable enum gets null as its first choice, followed by the values of the enum itself.
    /// </summary>
    static object?[] ChoicesOf(Type type) => type == typeof(bool) ? [false, true]
        : Nullable.GetUnderlyingType(type) is { } kind ? [null, .. ChoicesOf(kind)] : [.. Enum.GetValues(type).Cast<object>()];

    static Button MakeButton(string text, Action pressed)
    {
        var button = new Button { Text = text };
        button.AddClass("button");
        (button.Style.Height, button.Style.FontSize, button.Style.FlexGrow) = (30, 15, 1);
        button.Clicked += pressed;
        return button;
    }
}
