/*
 * Plays timelines in frames of a tenth of a second and checks when their clips start and end and
 * how they move a body. The constructor ties the animations to a loop with a manual clock and
 * gives the player a track of note-taking clips. Their behaviours write into the list heard, whose
 * order the first test compares. Dispose unloads the scene, so the actor doesn't outlive its test.
 */
using System.Numerics;
using Engine.Animation;
using Engine;

namespace EngineTests;

public sealed class TimelineTests : IDisposable
{
    readonly ManualClock clock = new();
    readonly GameLoop loop;
    readonly Scene scene = Scene.Open("timeline");
    readonly TimelinePlayer player;
    readonly List<string> heard = [];

    public TimelineTests()
    {
        loop = new GameLoop(clock);
        Animations.RunIn(loop);
        player = new SceneObject("actor").Add<TimelinePlayer>();
        // Clip a runs from 0 to 0.3, b from 0.2 to 0.6 and c from 0.8 to 1, so a and b overlap and
        // a gap follows. The short one lies from 0.42 to 0.43, between two frames, and must still
        // report both its start and its end.
        player.Asset = new TimelineAsset { Tracks =
            [new Track { Clips = [Clip("a", 0, 0.3f), Clip("b", 0.2f, 0.4f), Clip("short", 0.42f, 0.01f), Clip("c", 0.8f, 0.2f)] }] };
    }

    public void Dispose() => scene.Unload();

    /// <summary>Frames take a tenth of a second. A plus is the start of a clip, a minus its end.</summary>
    [Theory]
    [InlineData("play 12", TimelineEnd.None, "+a +b -a +short -short -b +c -c", false)]
    [InlineData("play 12", TimelineEnd.Hold, "+a +b -a +short -short -b +c", true)]
    [InlineData("play 12", TimelineEnd.Loop, "+a +b -a +short -short -b +c -c +a", true)]
    [InlineData("play 2 pause 5 play 2", TimelineEnd.None, "+a -a +a +b", true)]
    [InlineData("play 2 jump 2", TimelineEnd.None, "+a -a +c", true)]
    [InlineData("play 3 stop 3", TimelineEnd.None, "+a +b -a -b", false)]
    public void Clips_start_and_end_in_the_right_order(string steps, TimelineEnd end, string expected, bool isPlaying)
    {
        player.EndBehaviour = end;
        var words = steps.Split(' ');
        // The words come in pairs: an action and the number of frames to run after it.
        for (var i = 0; i < words.Length; i += 2)
        {
            switch (words[i])
            {
                case "play":
                    player.Play();
                    break;
                case "pause":
                    player.Pause();
                    break;
                case "stop":
                    player.Stop();
                    break;
                default:
                    // This is the jump. The time lies inside c, so b and the short clip are passed
                    // over without a report.
                    player.Time = 0.85;
                    break;
            }
            Frames(int.Parse(words[i + 1]));
        }
        Assert.Equal(expected, string.Join(' ', heard));
        Assert.Equal(isPlaying, player.IsPlaying);
    }

    [Fact]
    public void A_track_moves_the_body_that_is_bound_to_it()
    {
        var person = Mannequin.Make();
        var clip = Mannequin.Still();
        clip.Rotations[0] = Angles.ToRotation(new Vector3(0, 90, 0));
        var track = new AnimationTrack
            { Name = "Player", Clips = [new() { Length = 1, FadeIn = 0.5f, Asset = new AnimationAsset { Clip = clip } }] };
        player.Asset = new TimelineAsset { Tracks = [track] };
        player.Play();
        Frames(1);
        // Binds after playing has begun, so the track must pick up its body in the middle of a
        // run.
        player.Bind(track, person.Get<LayerPlayer>());
        var hips = person.Transform.Find("Hips")!;
        Frames(2);
        // The clip is still within its fade of 0.5 s, so the turn is only partial: at 0.2 s an
        // even fade gives 0.2 / 0.5 × 90 = 36 degrees.
        Assert.InRange(hips.LocalAngles.Y, 20, 50);
        Frames(5);
        Assert.Equal(90, hips.LocalAngles.Y, 0.1f);
        Frames(5);
        // The clip has ended and the body is back in its old pose. The angle may read just under
        // 360 instead of 0, so the difference is compared.
        Assert.Equal(0, Angles.Difference(0, hips.LocalAngles.Y), 0.1f);
    }

    void Frames(int count)
    {
        for (var i = 0; i < count; i++)
        {
            clock.Advance(0.1);
            loop.Step();
        }
    }

    TimelineClip Clip(string name, float start, float length) =>
        new() { Name = name, Start = start, Length = length, Asset = new Notes(name, heard) };

    sealed class Track : TimelineTrack;

    sealed class Notes(string name, List<string> heard) : TimelineClipAsset
    {
        public override TimelineBehaviour CreateBehaviour(TimelinePlayer player) => new Behaviour(name, heard);

        sealed class Behaviour(string name, List<string> heard) : TimelineBehaviour
        {
            public override void OnClipStart() => heard.Add($"+{name}");

            public override void OnClipEnd() => heard.Add($"-{name}");
        }
    }
}
