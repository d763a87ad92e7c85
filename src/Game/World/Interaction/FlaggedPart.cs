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

    /// <summary>For doors: the side to which it swings, as the thing sees it. Whoever stands there makes it swing the other way. Zero for
    /// what always turns alike.</summary>
    public Vector3 Away;

    /// Exists only then, or only otherwise.
    public Transform? Shown, Hidden;

    /// Heard when it opens and when it closes.
    public string OpenSound = "", CloseSound = "";

    NetObject? thing;
    Quaternion rest;
    float share, target;

    /// <summary>-1 while it is turned the other way.</summary>
    int side = 1;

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
        if (isOn && share == 0 && Away != default)
            side = IsSomebodyThere() ? -1 : 1;
        if (target != share && (target > 0 ? OpenSound : CloseSound) is { Length: > 0 } sound)
            AudioManager.Play3DAudioAt(sound, Object);
        IsEnabled = true;
    }

    /// <summary>By the nearest player, so that it swings alike in all games.</summary>
    bool IsSomebodyThere()
    {
        var nearest = PlayerManager.PlayerTransform.Alive();
        foreach (var ped in PedManager.PedList.Values)
            if (ped.Alive() is { Transform: var other } && (nearest == null
                || Vector3.DistanceSquared(other.Position, Transform.Position) < Vector3.DistanceSquared(nearest.Position, Transform.Position)))
                nearest = other;
        return nearest != null && thing.Alive() is { } whole
            && Vector3.Dot(whole.Transform.DirectionToLocal(nearest.Position - Transform.Position), Away) > 0;
    }

    void Show()
    {
        Transform.LocalRotation = rest * Angles.ToRotation(Turned * (side * share * share * (3 - 2 * share)));
        if (Shown.Alive() is { } shown)
            shown.Object.IsActive = target > 0;
        if (Hidden.Alive() is { } hidden)
            hidden.Object.IsActive = target == 0;
    }
}
