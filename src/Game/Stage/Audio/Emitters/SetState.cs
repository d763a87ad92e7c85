using Engine.Sound.Mixing;

namespace Veyra.Stage.Audio.Emitters;

/// <summary>
/// Sets sound states, such as "CameraPosition-Indoor", while it is active. If several of these areas overlap, the one entered last applies.
/// </summary>
public sealed class SetState : TriggerHandler
{
    static readonly Dictionary<string, List<(SetState By, string State)>> held = [];

    public string[] OnStates { get; set; } = [];

    /// <summary>States that apply when no other component sets them.</summary>
    public string[] OffStates { get; set; } = [];

    public override void Activate(SceneObject source)
    {
        foreach (var state in OnStates)
            if (state.Split('-') is [var group, var name])
            {
                if (!held.TryGetValue(group, out var holders))
                    held[group] = holders = [];
                holders.Add((this, name));
                Mixer.SetState(group, name);
            }
    }

    public override void Deactivate(SceneObject source)
    {
        foreach (var state in OnStates)
            if (state.Split('-') is [var group, _] && held.TryGetValue(group, out var holders)
                && holders.FindLastIndex(holder => holder.By == this) is >= 0 and var index)
            {
                holders.RemoveAt(index);
                if (holders.Count > 0)
                    Mixer.SetState(group, holders[^1].State);
                else if (Array.Find(OffStates, off => off.StartsWith(group + "-", StringComparison.Ordinal)) is { } off)
                    Mixer.SetState(group, off[(group.Length + 1)..]);
            }
    }
}
