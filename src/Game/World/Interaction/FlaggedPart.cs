using System.Numerics;

namespace Veyra.World.Interaction;

/// <summary>
/// A part of an object that turns or appears while the object has a certain flag, such as a lid, a door or a light. It always moves on from
/// its current position.
/// </summary>
public sealed class FlaggedPart : Behaviour
{
    /// <summary>Seconds for the whole movement.</summary>
    public float Duration = 0.35f;

    public int Flag = Config.ConfigConst.GameplayFlag.ENTITY_ITEM_STATE_OPENED;

    /// <summary>Rotation in degrees while the flag is set.</summary>
    public Vector3 Turned;

    /// <summary>
    /// For doors: the local direction in which the door opens. If the nearest player stands on that side, it opens the other way. Zero for
    /// parts that always turn the same way.
    /// </summary>
    public Vector3 Away;

    /// <summary>Object that is only active while the flag is set.</summary>
    public Transform? Shown;

    /// <summary>Object that is only active while the flag isn't set.</summary>
    public Transform? Hidden;

    /// <summary>Sound played when the flag is set.</summary>
    public string OpenSound = "";

    /// <summary>Sound played when the flag is removed.</summary>
    public string CloseSound = "";

    NetObject? thing;
    Quaternion rest;
    float share, target;

    /// <summary>Direction of the rotation: 1, or -1 while a door opens the other way.</summary>
    int side = 1;

    protected override void Awake()
    {
        rest = Transform.LocalRotation;
        IsEnabled = false;
        Show();
    }

    /// <summary>Connects the part to its object. If the flag is already set, the part starts in its turned position.</summary>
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

    /// <summary>Starts the movement as if the flag had been set or removed.</summary>
    public void Set(bool isOn)
    {
        target = isOn ? 1 : 0;
        if (isOn && share == 0 && Away != default)
            side = IsSomebodyThere() ? -1 : 1;
        if (target != share && (target > 0 ? OpenSound : CloseSound) is { Length: > 0 } sound)
            AudioManager.Play3DAudioAt(sound, Object);
        IsEnabled = true;
    }

    /// <summary>Returns true if the nearest player stands on the side to which the door opens. All clients get the same result.</summary>
    bool IsSomebodyThere()
    {
        var nearest = PlayerManager.PlayerTransform.Alive();
        foreach (var ped in PedManager.PedList.Values)
            if (ped.Alive() is { Transform: var other } && (nearest == null
                || Vector3.DistanceSquared(other.Position, Transform.Position)
                    < Vector3.DistanceSquared(nearest.Position, Transform.Position)))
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
