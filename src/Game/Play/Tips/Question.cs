using Engine.Interface;

namespace Veyra.Play.Tips;

/// <summary>
/// A question that the player answers with the keys Y and N. The keys belong to one question at a time, the newest, so that a key never
/// answers two. Screens that open later leave them to the question. Calls and offers from the city's people wait with <see cref="Turn"/>
/// until the player has answered the others.
/// </summary>
/// <param name="isStanding">
/// Whether the question stays open after its answer, which the player can change. The player can use all other keys in the meantime.
/// </param>
public sealed class Question(bool isStanding = false)
{
    /// <summary>All open questions, the newest last.</summary>
    static readonly List<Question> open = [];

    readonly EventListener keys = new();
    readonly bool isStanding = isStanding;
    Action? keysMoved;

    /// <summary>The question's card and its usual place, while it is shown above a screen.</summary>
    (Element Card, Element Home)? moved;

    public bool IsOpen => open.Contains(this);

    /// <summary>Whether the keys answer this question. Its screen shows them only then.</summary>
    public bool HasKeys => open.Count > 0 && open[^1] == this;

    /// <summary>
    /// Whether the player has answered this question, which can stay open after the answer. <see cref="Turn"/> doesn't wait for answered
    /// questions.
    /// </summary>
    public bool IsAnswered { get; set; }

    static bool IsAnyUnanswered => open.Exists(static question => !question.IsAnswered);

    /// <summary>Waits until the player has answered all questions. Returns false if that takes longer than the given seconds.</summary>
    public static async Task<bool> Turn(float patience)
    {
        for (var end = Timer.Time + patience; IsAnyUnanswered; await Frame.Next())
            if (Timer.Time >= end)
                return false;
        return true;
    }

    /// <summary>
    /// Opens the question and gives it the keys. <paramref name="keysMoved"/> is called when they pass to a newer question, and when they
    /// come back.
    /// </summary>
    public void Ask(Action? yes, Action? no, Action? keysMoved = null)
    {
        End();
        var older = open.LastOrDefault();
        open.Add(this);
        this.keysMoved = keysMoved;
        keys.IsListening = true;
        Listen(InputEventId.LittlePopConfirmAccept, yes);
        Listen(InputEventId.LittlePopConfirmDecline, no);
        if (isStanding)
            InputManager.EnterMode<MatchReadyMode>(this);
        else
            InputManager.EnterMode<LittlePopMode>(this);
        older?.MoveKeys();
    }

    /// <summary>
    /// Moves the question's card above open screens, which would cover it, and back when it is answered or they close. Called in each
    /// frame.
    /// </summary>
    public void StayInSight(Element card)
    {
        if (!IsOpen || IsAnswered || !UIManager.HasFullScreen() || LittlePopPanel.Cards is not { } cards)
            MoveBack();
        else if (card.Parent != cards)
        {
            moved ??= (card, card.Parent!);
            cards.Add(card);
        }
    }

    /// <summary>Closes the question. The keys return to the one before it.</summary>
    public void End()
    {
        if (!open.Remove(this))
            return;
        keys.StopListening();
        IsAnswered = false;
        InputManager.ExitModes(this);
        MoveBack();
        open.LastOrDefault()?.MoveKeys();
    }

    void MoveBack()
    {
        if (moved is var (card, home))
            home.Add(card);
        moved = null;
    }

    /// <summary>Answers with a key, unless a cut scene or a loading screen covers the question.</summary>
    void Listen(string key, Action? answer)
    {
        if (answer != null)
            keys.ListenInput(key, () =>
            {
                if (!Attention.IsElsewhere)
                    answer();
            });
    }

    void MoveKeys()
    {
        if (keys.IsListening == HasKeys)
            return;
        keys.IsListening = HasKeys;
        keysMoved?.Invoke();
    }
}
