/*
 * Sets the switches in OnSwitches when TriggerHandler activates it and those in OffSwitches when
 * it is deactivated, on the object passed in.
 */
namespace Veyra.Stage.Audio.Emitters;

/// <summary>Sets sound switches of an object, such as "Ground-Wood".</summary>
public sealed class SetSwitch : TriggerHandler
{
    public string[] OnSwitches { get; set; } = [];

    public string[] OffSwitches { get; set; } = [];

    public override void Activate(SceneObject source) => Apply(OnSwitches, source);

    public override void Deactivate(SceneObject source) => Apply(OffSwitches, source);

    static void Apply(string[] switches, SceneObject source)
    {
        // Text without exactly one hyphen is skipped silently.
        foreach (var text in switches)
            if (text.Split('-') is [var group, var name])
                AudioManager.SetSwitch(group, name, source);
    }
}
