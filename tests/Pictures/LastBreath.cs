/*
 * Plays the server's part: it reports the player as entered, then hands DataManager one update
 * after another and keeps pictures of how the player reacts. Each call of the local Show sends one
 * update, lets the given spans pass with W held, and after each span takes a picture and checks
 * the state of the player's state machine.
 */
using PicturesTests.Walking;
using Veyra.Protocol;
using Xunit;

namespace PicturesTests;

/// <summary>The server says that the player helps another player, is dying, has died, and lives again. Other players see it, too.</summary>
public class LastBreath : GroundPicture
{
    protected override Picture Take()
    {
        TestGround.Enter(content, new Vector3(0, 0.02f, 0));
        var twin = new Twin();
        var moments = new List<Picture>();
        DataManager.EnterScene(new EnterSceneRes { EntityId = 1, SelfInfo = new PlayerDataUpdate { EntityId = 1 } });
        var side = TestGround.AddCamera(24);
        Show<RevivalState>(new() { RevivalInfo = new() { State = RevivalStateProto.RevivalOther, EndStamp = 1 } }, 0.4, 0.3, 0.3, 0.3);
        Show<MoveState>(new() { RevivalInfo = new() }, 0.2, 0.6);
        Show<NearDeadState>(new() { RevivalInfo = new() { DeadStamp = 1 } }, 0.3, 0.25, 0.25, 0.25, 0.25, 0.3);
        Show<DeadState>(new() { Status = new() { IsDead = true }, RevivalInfo = new() }, 0.2, 1);
        Show<MoveState>(new() { Status = new() }, 0.2, 1);
        // The calls give 4 + 2 + 6 + 2 + 2 = 16 pictures, which make four full rows.
        return Sheet.Of(moments, 4);

        void Show<T>(PlayerDataUpdate news, params double[] seconds)
        {
            // The id must be the one the player got on entering the scene, so it is set here for
            // each update.
            news.EntityId = 1;
            DataManager.Player_Update(news);
            foreach (var moment in seconds)
            {
                TestGround.Hold("W", moment, Follow);
                moments.Add(Graphics.Read().Resized(320, 180));
                Assert.IsType<T>(TestGround.Player.FsmComp.CurrentState);
            }
        }

        void Follow()
        {
            twin.Follow();
            var place = TestGround.Player.Transform.Position;
            // The camera keeps the same offset from the player, so he stays in view while he
            // walks.
            side.Transform.Position = place + new Vector3(6, 3, -3);
            side.Transform.LookAt(place + new Vector3(0.6f, 0.6f, 0));
        }
    }
}
