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
    readonly InputAction? onPads;
    readonly KeyHint? before;
    KeyHint? next;

    /// <param name="onPads">The action for gamepads, if they have their own. The hint is hidden on them while it is disabled.</param>
    /// <param name="lesson">What the key does here, if it has to be learnt apart from its usual effect.</param>
    internal KeyHint(Element hint, InputAction action, KeyHint? before = null, InputAction? onPads = null, string lesson = "")
    {
        this.onPads = onPads;
        this.before = before;
        before?.next = this;
        this.hint = hint;
        this.action = action;
        preference = $"Used{action.Map.Name}{action.Name}{lesson}";
        foreach (var known in Actions)
        {
            known.Performed += Count;
            known.Switched += Show;
        }
        Show();
    }

    InputAction[] Actions => onPads == null ? [action] : [action, onPads];

    bool IsLearnt => Preferences.GetInt(preference) >= Lessons;

    /// <summary>True if the player knows this key and those of all hints before it.</summary>
    bool IsDone => IsLearnt && before is not { IsDone: false };

    internal void Clear()
    {
        foreach (var known in Actions)
        {
            known.Performed -= Count;
            known.Switched -= Show;
        }
    }

    void Count(InputAction _)
    {
        Preferences.SetInt(preference, Math.Min(Preferences.GetInt(preference) + 1, Lessons));
        Show();
    }

    void Show()
    {
        hint.SetClass("learnt", !action.IsEnabled || IsLearnt || before is { IsDone: false });
        if (onPads != null)
            hint.SetClass("for-keys", !onPads.IsEnabled);
        next?.Show();
    }
}
