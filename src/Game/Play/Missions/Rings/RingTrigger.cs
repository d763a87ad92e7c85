namespace Veyra.Play.Missions;

/// A ring on the ground that knows whether the player stands in it.
public abstract class RingTrigger : Behaviour
{
    /// Metres from its middle.
    const float Reach = 1.7f;

    readonly EventListener keys = new();
    int hint = -1;

    protected bool IsInside { get; private set; }

    protected virtual bool CanEnter => true;

    protected abstract void Enter();

    /// Whoever stands in it comes in once more.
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

    /// Until he leaves, by its key and by its hint.
    protected void Offer(string text, string sign, Action accept)
    {
        keys.ListenInput(InputEventId.ShowTaskInfo, accept);
        hint = MuiUtil.AddInteractTip(text, sign, accept, static () => 0);
    }

    /// Floats above it.
    protected Task ShowCard(UIWidget card) => ShowCard(Object, card);

    internal static async Task ShowCard(SceneObject ring, UIWidget card, float height = 2.3f)
    {
        var shown = ring.Add<SceneUi>();
        await shown.Init(new Vector3(0, height, 0), new Vector3(2.2f, 2.2f, 1), default);
        await shown.AddUI(card);
    }
}
