/*
 * Plays short timelines on a manual clock and checks what their clips do to cameras, materials,
 * colliders, parents, sounds and events, and what is left when they end. Play builds a timeline
 * with one clip of 0.6 s, binds it and starts it, and Run steps the loop. A run of 0.2 s therefore
 * looks into the clip, and a further second passes its end. Clips name their objects by keys,
 * which must be in the player's References before Play. The last two tests try single movements on
 * a model without a timeline.
 */
using System.Numerics;
using Engine.Animation;
using Engine.Cameras;
using Engine.Drawing;
using Engine.Physics;
using Engine.Sound.Mixing;

namespace GameTests;

public sealed class TimelineClipTests
{
    readonly ManualClock clock = new();
    readonly GameLoop loop;
    readonly TimelinePlayer player = new SceneObject("actor").Add<TimelinePlayer>();

    public TimelineClipTests()
    {
        loop = new GameLoop(clock);
        PhysicsWorld.RunIn(loop);
        Animations.RunIn(loop);
    }

    /// <summary>The timeline ends by itself, holds its last frame, is paused, or is destroyed.</summary>
    [Theory]
    [InlineData(TimelineEnd.None, "wait")]
    [InlineData(TimelineEnd.Hold, "wait")]
    [InlineData(TimelineEnd.None, "pause")]
    [InlineData(TimelineEnd.None, "destroy")]
    public void The_players_camera_returns_after_any_end_of_a_shot(TimelineEnd end, string how)
    {
        // The player's own camera has priority 10 and the filmed one starts inactive, so the shot
        // itself has to switch it on and off again.
        var brain = new SceneObject("eye").Add<CameraBrain>();
        var own = new SceneObject("own").Add<VirtualCamera>();
        var filmed = new SceneObject("filmed", active: false).Add<VirtualCamera>();
        own.Priority = 10;
        player.References["shot"] = filmed.Object;
        Play(new CameraTrack(), brain, new CameraShotAsset { camera = "shot" }, end);
        Run(0.2f);
        Assert.Same(filmed, VirtualCamera.Live);
        // After a pause or a destruction no frame runs before the checks, so the camera must
        // return within the call itself.
        if (how == "pause")
            player.Pause();
        else if (how == "destroy")
            player.Object.DestroyNow();
        else
            Run(1);
        Assert.Same(own, VirtualCamera.Live);
        Assert.False(filmed.Object.IsActive);
    }

    [Fact]
    public void A_clip_restores_everything_that_it_changed()
    {
        var thing = new SceneObject("thing");
        var renderer = thing.Add<MeshRenderer>();
        // Two materials are replaced by one, so the clip has to restore the whole array and not
        // just the first entry.
        Material[] own = [Material.Standard, Material.Pane];
        renderer.Materials = own;
        Play(new ComponentControlTrack(), thing, new ChangeMaterialAsset { targetMaterial = Material.Water });
        Run(0.2f);
        Assert.Equal([Material.Water], renderer.Materials);
        Run(1);
        // It must be the same array, not an equal copy.
        Assert.Same(own, renderer.Materials);

        // The clip turns off both colliders for a while. The gate's was off before, so it must stay off afterwards.
        var (door, gate) = (new SceneObject("door").Add<BoxCollider>(), new SceneObject("gate").Add<BoxCollider>());
        gate.IsEnabled = false;
        player.References["door"] = door.Object;
        player.References["gate"] = gate.Object;
        // The name "nothing" has no reference, and the clip must still handle the other two.
        Play(new ComponentControlTrack(), thing, new CollidersEnableAsset { colliders = ["door", "gate", "nothing"] });
        Run(0.2f);
        Assert.False(door.IsEnabled || gate.IsEnabled);
        Run(1);
        Assert.True(door.IsEnabled && !gate.IsEnabled);

        // The holder lies two levels below the bound object, so the clip must search deeper than
        // the direct children.
        var hand = new SceneObject("weapon_holder", new SceneObject("arm", thing.Transform).Transform);
        var (shelf, cup) = (new SceneObject("shelf"), new SceneObject("cup"));
        cup.Transform.SetParent(shelf.Transform);
        player.References["cup"] = cup;
        player.References["shelf"] = shelf;
        Play(new BindingTrack(), thing, new BindingAsset
            { bindingObject = "cup", bindingObjectParent = "shelf", bindingType = BindingAsset.BindingType.RightHand });
        Run(0.2f);
        Assert.Same(hand.Transform, cup.Transform.Parent);
        Run(1);
        // The cup goes back to the shelf, although it was in the hand when the clip ended.
        Assert.Same(shelf.Transform, cup.Transform.Parent);
    }

    /// <summary>The clips follow each other, the later track first, and overlap.</summary>
    [Fact]
    public void Overlapping_clips_can_change_the_same_object()
    {
        var thing = new SceneObject("thing");
        var renderer = thing.Add<MeshRenderer>();
        var own = renderer.Materials;
        var gate = thing.Add<BoxCollider>();
        player.References["gate"] = thing;
        // The first track holds the later clips. At 0.5 s one material follows the other, and the
        // second must not take the first for the original. The collider clips overlap from 0.5 to
        // 0.6 s, so the end of the first must not switch the gate on while the second still holds
        // it off.
        Play(
            [new(0.5f, 0.5f, new ChangeMaterialAsset { targetMaterial = Material.Pane }),
                new(0.5f, 0.5f, new CollidersEnableAsset { colliders = ["gate"] })],
            [new(0, 0.5f, new ChangeMaterialAsset { targetMaterial = Material.Water }),
                new(0.1f, 0.6f, new CollidersEnableAsset { colliders = ["gate"] })]);
        var seen = "";
        for (var i = 0; i < 12; i++)
        {
            Run(0.1f);
            var shown = $"{renderer.Material}{(gate.IsEnabled ? "" : " off")}, ";
            // Adds a state only when it differs from the last one, so the text lists the changes
            // and not the twelve samples.
            seen += seen.EndsWith(shown) ? "" : shown;
        }
        Assert.Equal($"{Material.Water}, {Material.Water} off, {Material.Pane} off, {Material.Standard}, ", seen);
        Assert.Same(own, renderer.Materials);

        // Makes one track from each array and binds all of them to the same object. It hides the
        // method of the same name, which can play only one clip.
        void Play(params (float Start, float Length, TimelineClipAsset Asset)[][] tracks)
        {
            player.Asset = new TimelineAsset
            {
                Tracks = [.. tracks.Select(static clips => new ComponentControlTrack
                    { Clips = [.. clips.Select(static clip => new TimelineClip { Start = clip.Start,
                        Length = clip.Length, Asset = clip.Asset })] })],
            };
            foreach (var track in player.Asset.Tracks)
                player.Bind(track, thing);
            player.Play();
        }
    }

    /// <summary>A clip that changes a state of the sounds restores the old one when it ends, but not when it is paused.</summary>
    [Fact]
    public void A_sound_clip_keeps_its_state_during_a_pause()
    {
        // The clip names its state as "group-state", so "Place-Cave" sets the group "Place" to
        // "Cave".
        Mixer.SetState("Place", "Street");
        Play(new SoundTrack(), player.Object, new SoundClipAsset { states = ["Place-Cave"] });
        Run(0.2f);
        Assert.Equal("Cave", Mixer.GetState("Place"));
        player.Pause();
        Run(0.2f);
        Assert.Equal("Cave", Mixer.GetState("Place"));
        player.Play();
        Run(0.2f);
        // Setting the clip's own value from outside must not make it the one to keep: at the end
        // "Street" still returns.
        Mixer.SetState("Place", "Cave");
        Run(1);
        Assert.Equal("Street", Mixer.GetState("Place"));
        Play(new SoundTrack(), player.Object, new SoundClipAsset { states = ["Place-Cave"] });
        Run(0.2f);
        // Stopping after 0.2 s ends the clip early, which must restore the state just as its
        // normal end does.
        player.Stop();
        Run(0.2f);
        Assert.Equal("Street", Mixer.GetState("Place"));
        // The old state is also restored when the timeline is stopped during a pause.
        player.Play();
        Run(0.2f);
        player.Pause();
        Run(0.2f);
        Assert.Equal("Cave", Mixer.GetState("Place"));
        player.Stop();
        Run(0.2f);
        Assert.Equal("Street", Mixer.GetState("Place"));
    }

    /// <summary>
    /// After a jump back everything up to there is played again until the timeline stops. A jump ahead leaves out the part in between.
    /// </summary>
    [Fact]
    public void A_timeline_jumps_to_names_and_times()
    {
        // The input clip calls one handler when it starts and the other when it ends, so each pass
        // adds a pair. The door handler must not be called at all.
        var heard = new List<string>();
        var events = player.Object.Add<AnimationEvents>();
        events.onEnableInputListen = () => heard.Add("listen");
        events.onDisableInputListen = () => heard.Add("deaf");
        events.onOpenDoor = () => heard.Add("left out");
        player.Asset = new TimelineAsset
        {
            Tracks =
            [
                new TimeControlTrack
                {
                    // The jump at 0.6 s goes back to 0.2 s each time it is reached, so the part in
                    // between repeats every 0.4 s. The jump at 1 s leads to 1.5 s and skips the
                    // door event at 1.3 s.
                    Clips = [At(0.2f, new JumpTargetAsset { name = "again" }), At(0.6f, new JumpToNameAsset { targetName = "again" }),
                        At(1, new JumpToTimeAsset { targetTime = 1.5f })],
                },
                new TimelineEventTrack
                {
                    Clips = [At(0.3f, new InputListenEventAsset()),
                        At(1.3f, new AnimationEventsAsset { animationEventType = AnimationEventsAsset.AnimationEventType.OpenDoor }),
                        At(1.7f, new InputListenEventAsset())],
                },
            ],
        };
        // Only the event track gets an object. The track with the jumps works without one.
        player.Bind(player.Asset.Tracks[1], player.Object);
        player.Play();
        Run(1.4f);
        // The input clip at 0.3 s is passed once in the first 0.6 s and once in each of the two
        // repeats of 0.4 s, which makes three pairs in 1.4 s.
        Assert.Equal(["listen", "deaf", "listen", "deaf", "listen", "deaf"], heard);
        // Setting the time to 0.9 s leaves the loop. After 0.1 s the jump leads to 1.5 s, and the
        // other 0.5 s pass the clip at 1.7 s, which adds the fourth pair.
        player.Time = 0.9;
        Run(0.6f);
        Assert.Equal(8, heard.Count);
        Assert.DoesNotContain("left out", heard);

        static TimelineClip At(float start, TimelineClipAsset asset) => new() { Start = start, Length = 0.1f, Asset = asset };
    }

    /// <summary>A movement of one second carries a body by one metre, and a camera stays two metres behind the body.</summary>
    [Theory]
    [InlineData(false, false, 1)] // It ends there.
    [InlineData(true, false, 2.5f)] // It begins again at once, where the body is.
    [InlineData(false, true, 0.5f)] // It begins again after two seconds, at the first place.
    public void A_movement_is_tried_on_a_model(bool loops, bool returns, float way)
    {
        var model = new SceneObject("model");
        var trial = model.Add<animtest>();
        (trial.transitionAsset, trial.loop, trial.autoReplay, trial.replayDelay) = (new Transition(), loops, returns, 2);
        var follow = model.Add<CameraFollow>();
        (follow.cameraGO, follow.positionOffSet) = (new SceneObject("camera"), new Vector3(0, 0, -2));
        Run(2.5f);
        // The tolerance is about three steps, since the body moves 0.05 m in each.
        Assert.Equal(way, model.Transform.Position.Z, 0.16f);
        Assert.Equal(way - 2, follow.cameraGO.Transform.Position.Z, 0.16f);
    }

    /// <summary>A tried movement of one second is held for a while, and gets another way in its first frame.</summary>
    [Fact]
    public void A_tried_movement_pauses_and_tells_its_end()
    {
        var ends = 0;
        var trial = new SceneObject("model").Add<animtest>();
        (trial.transitionAsset, trial.loop) = (new Transition(), false);
        // The first frame starts the movement. The new way and the callback are added to it while
        // it runs.
        Run(0.05f);
        trial.AddCustomMotion(new Vector3(3, 0, 0), null);
        trial.AddEndCallback(() => ends++);
        Run(0.4f);
        trial.PauseAnimation();
        Run(2);
        // About 0.45 s have been played. The two seconds of the pause are longer than the
        // movement, so if it still ran, it would have ended.
        Assert.Equal((0, true), (ends, trial.GetNormalizedTime() is > 0.2f and < 0.7f));
        trial.ResumeAnimation();
        Run(2);
        // The end is told once, although more than a second passes after it.
        Assert.Equal(1, ends);
        // The added way replaces the usual one: a metre along z on top of it would exceed the
        // tolerance.
        Assert.Equal(0, Vector3.Distance(new Vector3(3, 0, 0), trial.Transform.Position), 0.3f);
    }

    /// <summary>
    /// The clip starts at 0, as no start is set. Each call gives the player a new timeline, so a
    /// test can play several in turn.
    /// </summary>
    void Play(TimelineTrack track, object bound, TimelineClipAsset asset, TimelineEnd end = TimelineEnd.None)
    {
        track.Clips = [new TimelineClip { Length = 0.6f, Asset = asset }];
        player.Asset = new TimelineAsset { Tracks = [track] };
        player.EndBehaviour = end;
        player.Bind(track, bound);
        player.Play();
    }

    /// <summary>
    /// A rest above zero takes a whole step, so 0.12 s would run three steps of 0.05 s.
    /// </summary>
    void Run(float seconds)
    {
        for (; seconds > 0; seconds -= 0.05f)
        {
            clock.Advance(0.05);
            loop.Step();
        }
    }
}
