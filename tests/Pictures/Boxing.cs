/*
 * Stages three blows against a townsperson and returns a sheet of small pictures, while it
 * collects which sounds play on which body. Every wait runs `Follow`, which passes on the news of
 * the townspeople, moves the twin along and listens to both players. Derived classes can change
 * the expected sound and prepare the fight, and the rest stays the same.
 */
using Engine.Sound.Mixing;
using PicturesTests.Walking;
using Veyra.Base.Authored;
using Veyra.Base.Framework;
using Veyra.Base.Network;
using Xunit;

namespace PicturesTests;

/// <summary>
/// The player hits a person of the city three times. The person on the left shows the blows as another player sees them.
/// </summary>
public class Boxing : CoursePicture
{
    protected virtual string Swing => "kick_swing";

    /// <summary>
    /// Runs once the foe and the twin are in place and before the first blow.
    /// </summary>
    protected virtual void Arm() { }

    protected override Picture Take()
    {
        TestGround.Enter(content, new Vector3(0, 0.02f, 0));
        TestGround.WaitFor(NetManager.CreateInstance());
        TestGround.WaitFor(Task.WhenAll(FlagData.Init(), ObjectPoolUtility.CreateInstance(), EffectManager.CreateInstance(),
            MeleeReactions.CreateInstance()));
        var people = new Townspeople();
        var foe = people.Add(4, new Vector3(0, 0, 1.25f), 180);
        people.Appear();
        var twin = new Twin(-1.6f);
        Arm();
        TestGround.AddCamera(27, new Vector3(5.6f, 1.9f, 0.6f), new Vector3(-0.5f, 0.9f, 1));
        var moments = new List<Picture>();
        string[] sounds = [Swing, "Player_Effort"];
        var heard = new HashSet<(string, SceneObject)>();
        for (var blow = 0; blow < 3; blow++)
        {
            Press();
            // The last blow is followed for longer, 8 pictures of 0.09 s against 4 of 0.075 s;
            // with the one after the final second that makes 4 + 4 + 8 + 1 = 17.
            for (var i = 0; i < (blow == 2 ? 8 : 4); i++)
                Pass(blow == 2 ? 0.09 : 0.075);
        }
        var driven = Townspeople.Of(foe).Transform.Position.Z;
        Pass(1);
        Assert.False(TestGround.Player.MeleeComp.IsStriking);
        Assert.InRange(driven, 2, 4);
        // The set keeps each pair of sound and body once, however often it is heard, so two sounds
        // on two bodies give exactly 4.
        Assert.True(heard.Count == 4, $"Two players swing and groan, but these are heard: {string.Join(", ", heard)}.");
        return Sheet.Of(moments, 4);

        void Press()
        {
            // The attack is held for one frame of 1/60 s and then released, so each call is a new
            // press.
            TestGround.Player.InputComp.SetIsAttack(true);
            TestGround.Hold("", 1 / 60d, Follow);
            TestGround.Player.InputComp.SetIsAttack(false);
        }

        void Pass(double seconds)
        {
            TestGround.Hold("", seconds, Follow);
            moments.Add(Graphics.Read().Resized(320, 180));
        }

        void Follow()
        {
            people.Tell();
            twin.Follow();
            foreach (var body in new[] { TestGround.Player.Object, PedManager.Query(Twin.Entity)!.Object })
                heard.UnionWith(sounds.Where(sound => Mixer.IsPlaying(sound, body)).Select(sound => (sound, body)));
        }
    }
}
