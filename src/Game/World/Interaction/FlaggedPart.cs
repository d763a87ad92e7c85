using System.Numerics;

namespace Veyra.World.Interaction;

/// A part of a thing that is turned, or shown, while a flag lies on the thing: a lid, a door, the light of a lamp. It swings from where
/// it is, so it ends right however often that changes.
public sealed class FlaggedPart : Behaviour
{
    /// Seconds of a whole swing.
    public float Duration = 0.35f;

    public int Flag = Config.ConfigConst.GameplayFlag.ENTITY_ITEM_STATE_OPENED;

    /// Degrees by which it is turned then.
    public Vector3 Turned;

    /// Exists only then, or only otherwise.
    public Transform? Shown, Hidden;

    /// Heard when it opens and when it closes.
    public string OpenSound = "", CloseSound = "";

    NetObject? thing;
    Quaternion rest;
    float share, target;

    protected override void Awake()
    {
        rest = Transform.LocalRotation;
        IsEnabled = false;
        Show();
    }

    /// Where it stands before anybody looks, it stands at once.
    internal void Begin(NetObject thing)
    {
        this.thing = thing;
        target = share = thing.HasFlag(Flag) ? 1 : 0;
        Show();
        if (thing.Data?.GASData is not { } abilities)
            return;
        abilities.Listen<int>(DataSignalType.GASGameplayFlagAdd, OnFlag);
        abilities.Listen<int>(DataSignalType.GASGameplayFlagRemove, OnFlag);
    }

    protected override void Update()
    {
        share = target > share ? Math.Min(share + Time.Delta / Duration, 1) : Math.Max(share - Time.Delta / Duration, 0);
        Show();
        IsEnabled = share != target;
    }

    void OnFlag(int flag)
    {
        if (flag == Flag && thing.Alive() is { } alive)
            Set(alive.HasFlag(Flag));
    }

    /// As if the flag came or went.
    public void Set(bool isOn)
    {
        target = isOn ? 1 : 0;
        if (target != share && (target > 0 ? OpenSound : CloseSound) is { Length: > 0 } sound)
            AudioManager.Play3DAudioAt(sound, Object);
        IsEnabled = true;
    }

    void Show()
    {
        Transform.LocalRotation = rest * Angles.ToRotation(Turned * (share * share * (3 - 2 * share)));
        if (Shown.Alive() is { } shown)
            shown.Object.IsActive = target > 0;
        if (Hidden.Alive() is { } hidden)
            hidden.Object.IsActive = target == 0;
    }
}
