using Engine.Input;
using Engine.Interface;

namespace Veyra.Play.Controls;

/// <summary>
/// Shows a key's hint while its action is enabled. The hint disappears for good once the player has used the key three times. It can wait
/// until the player knows the key of another hint.
/// </summary>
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

    /// <summary>True if the player knows this key and those of all hints before it.</summary>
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
