using Engine.Input;
using Engine.Interface;

namespace Veyra.Play.Controls;

/// What a key does, on the screen. Who has used it three times knows it, and it never comes back.
sealed class KeyHint
{
    const int Lessons = 3;

    readonly Element hint;
    readonly InputAction action;
    readonly string preference;

    internal KeyHint(Element hint, InputAction action)
    {
        this.hint = hint;
        this.action = action;
        preference = $"Used{action.Map.Name}{action.Name}";
        action.Performed += Count;
        Show();
    }

    internal void Clear() => action.Performed -= Count;

    void Count(InputAction _)
    {
        Preferences.SetInt(preference, Math.Min(Preferences.GetInt(preference) + 1, Lessons));
        Show();
    }

    void Show() => hint.SetClass("learnt", Preferences.GetInt(preference) >= Lessons);
}
