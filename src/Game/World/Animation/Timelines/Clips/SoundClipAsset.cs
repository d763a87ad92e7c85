using Engine.Animation;
using Engine.Sound.Mixing;

namespace Veyra.World.Animation;

/// Sounds, music and states of sound for as long as the clip plays. A pause in its middle changes nothing.
public sealed class SoundClipAsset : TimelineClipAsset
{
    /// Posted at its start, and stopped at its end unless they may go on.
    public string[] startEvents = [];

    public bool stopAtEnd = true;

    /// In seconds.
    public float fadeOutTime = 0.2f;

    public string[] endEvents = [];

    /// As "Health-Low". At its end each group returns to what it was.
    public string[] states = [];

    /// The named object of the scene that sounds, such as who speaks. Without one it is heard from nowhere.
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
