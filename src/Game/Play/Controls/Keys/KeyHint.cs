using Engine.Input;
using Engine.Interface;

namespace Veyra.Play.Controls;

/// What a key does, on the screen, as long as it does it. Who has used it three times knows it, and it never comes back. A hint may wait
/// for the one before.
sealed class KeyHint
{
    const int Lessons = 3;

    readonly Element hint;
    readonly InputAction action;
    readonly string preference;
    readonly KeyHint? before;
    KeyHint? next;

    internal KeyHint(Element hint, InputAction action, KeyHint? before = null)
    {
        this.before = before;
        before?.next = this;
        this.hint = hint;
        this.action = action;
        preference = $"Used{action.Map.Name}{action.Name}";
        action.Performed += Count;
        action.Switched += Show;
        Show();
    }

    bool IsLearnt => Preferences.GetInt(preference) >= Lessons;

    /// And all before it.
    bool IsDone => IsLearnt && before is not { IsDone: false };

    internal void Clear()
    {
        action.Performed -= Count;
        action.Switched -= Show;
    }

    void Count(InputAction _)
    {
        Preferences.SetInt(preference, Math.Min(Preferences.GetInt(preference) + 1, Lessons));
        Show();
    }

    void Show()
    {
        hint.SetClass("learnt", !action.IsEnabled || IsLearnt || before is { IsDone: false });
        next?.Show();
    }
}
