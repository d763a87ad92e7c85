using Engine.Animation;
using Engine.Sound.Mixing;

namespace Veyra.World.Animation;

/// <summary>Plays sounds and sets audio states while the clip plays. A pause of the timeline doesn't interrupt them.</summary>
public sealed class SoundClipAsset : TimelineClipAsset
{
    /// <summary>Sound events posted at the start. They stop at the end if <see cref="stopAtEnd"/> is set.</summary>
    public string[] startEvents = [];

    public bool stopAtEnd = true;

    /// <summary>Seconds for which stopped sounds fade out.</summary>
    public float fadeOutTime = 0.2f;

    public string[] endEvents = [];

    /// <summary>Audio states in the form "Group-State", such as "Health-Low". Each group returns to its earlier state at the end.</summary>
    public string[] states = [];

    /// <summary>Name under which the timeline references the object that emits the sounds. If empty, the sounds have no position.</summary>
    public string emitter = "";

    public override TimelineBehaviour CreateBehaviour(TimelinePlayer player) =>
        new SoundClip(this, player, player.References.GetValueOrDefault(emitter).Alive());

    sealed class SoundClip(SoundClipAsset asset, TimelinePlayer player, SceneObject? emitter) : LastingClip(player)
    {
        static readonly Lent<string, string> groups =
            new(static group => Mixer.GetState(group), static (group, state) => Mixer.SetState(group, state));

        readonly List<uint> playing = [];
        readonly List<string> changed = [];

        protected override void Begin()
        {
            foreach (var state in asset.states)
                if (state.Split('-') is [var group, var name])
                {
                    changed.Add(group);
                    groups.Take(group, this, name);
                }
            foreach (var name in asset.startEvents)
                playing.Add(Mixer.Post(name, emitter));
        }

        protected override void End()
        {
            foreach (var group in changed)
                groups.Return(group, this);
            foreach (var id in playing)
                if (asset.stopAtEnd)
                    Mixer.Stop(id, asset.fadeOutTime);
            foreach (var name in asset.endEvents)
                Mixer.Post(name, emitter);
            changed.Clear();
            playing.Clear();
        }
    }
}
