namespace Veyra.Play.Missions;

/// <summary>A ring on the ground that detects whether the player stands in it.</summary>
public abstract class RingTrigger : Behaviour
{
    /// <summary>Radius of the ring in metres.</summary>
    const float Reach = 1.7f;

    readonly EventListener keys = new();
    int hint = -1;

    protected bool IsInside { get; private set; }

    protected virtual bool CanEnter => true;

    protected abstract void Enter();

    /// <summary>Triggers the ring again if the player still stands in it.</summary>
    internal void Rearm() => IsInside = false;

    protected override void Update()
    {
        var isInside = CanEnter && PlayerManager.PlayerTransform is { } player
            && Vector3.DistanceSquared(player.Position, Transform.Position) < Reach * Reach;
        if (isInside == IsInside)
            return;
        if (!isInside)
            GoOut();
        else
        {
            IsInside = true;
            Enter();
        }
    }

    protected override void OnDisable() => GoOut();

    protected void GoOut()
    {
        if (!IsInside)
            return;
        IsInside = false;
        keys.StopListening();
        if (hint > 0)
            MuiUtil.ClearClientInteractTip(hint);
        hint = -1;
    }

    /// <summary>Offers an action, by key and as a hint, until the player leaves the ring.</summary>
    protected void Offer(string text, string sign, Action accept)
    {
        keys.ListenInput(InputEventId.ShowTaskInfo, accept);
        // The player's hips: below the card above the ring.
        hint = MuiUtil.AddInteractTip(text, sign, accept, static () => 0, () => Transform.Position + 0.9f * Vector3.UnitY);
    }

    /// <summary>Shows a widget above the ring.</summary>
    protected Task ShowCard(UIWidget card) => ShowCard(Object, card);

    internal static async Task ShowCard(SceneObject ring, UIWidget card, float height = 2.3f)
    {
        var shown = ring.Add<SceneUi>();
        await shown.Init(new Vector3(0, height, 0), new Vector3(2.2f, 2.2f, 1), default);
        await shown.AddUI(card);
    }
}
