/*
 * Checks both directions of the player's traffic without a server. CollectAndUploadData returns
 * what is new since the last call, or null, so each call also empties the queue for the next
 * check. The second half feeds abilities to the player as a server would and measures his pace on
 * foot.
 */
using PicturesTests.Walking;
using Veyra.Protocol;
using Xunit;
using static Veyra.Config.ConfigConst;

namespace PicturesTests;

public class Uploads
{
    /// <summary>The game sends the server each change of the player, and the server sets his speed.</summary>
    [Fact]
    public void The_client_uploads_changes_and_obeys_the_servers_speed()
    {
        var content = PictureTest.BuildContent();
        Stage.Open(320, 180);
        Course.Build();
        TestGround.Enter(content, new Vector3(0, 0.02f, -8));
        TestGround.Hold("", 1);
        var player = TestGround.Player;
        Assert.NotNull(player.CollectAndUploadData());
        TestGround.Hold("", 0.5);
        // Nothing changed in the last half second, so there is nothing to send.
        Assert.Null(player.CollectAndUploadData());

        // Events are sent once and in their order, also when the player stands still.
        PlayerManager.CollectLocalPlayerShotData(new ShotInfo(1, 2, 3));
        PlayerManager.CollectLocalPlayerShotData(new ShotInfo(1, 2, 4));
        PlayerManager.CollectLocalHitDamageInfo(new DamageInfo(1, AttackerType.Player, 5, 2, default, new(1, 2, 3), 0, 6, 1, 12)
            { Execution = true });
        PlayerManager.CollectLocalCrashData(new VehicleHashDamageInfo(7, 8, 20, 30, default, 15, -1, default));
        var news = player.CollectAndUploadData()!;
        // The two shots differ only in their last number, which shows that both arrive and keep
        // their order.
        Assert.Equal([3, 4], news.ShotData.Select(static shot => shot.BulletNum));
        Assert.Equal((6ul, 2f, 12, true),
            (news.HitData[0].TargetEntity, news.HitData[0].HitPosition!.Y, news.HitData[0].PassedDis, news.HitData[0].IsExecutionHit));
        Assert.Equal((8ul, 30, -1), (news.CrashData[0].TargetEntity, news.CrashData[0].TargetDamage, news.CrashData[0].StrikeMode));
        // The upload before took the events with it; none may be sent twice.
        Assert.Null(player.CollectAndUploadData());

        TestGround.Hold("W", 1);
        var upload = player.CollectAndUploadData()!;
        Assert.Empty(upload.ShotData);
        var custom = new CustomAction();
        // The action carries a second message as bytes, with its own copy of the position. It must
        // agree with the position in the upload.
        custom.Unmarshal(upload.Action!.CustomAction!, 0, upload.Action.CustomAction!.Length);
        Assert.Equal((player.Transform.Position.Z, player.Transform.Position.Z), (upload.Position!.Z, custom.LocalPosition!.Z));
        // The comparer adds the differences of both axes and allows less than 0.05 in total.
        Assert.Equal((0, 0.8f), (upload.Action.InputXy!.X, upload.Action.InputXy.Y), static (a, b) => Math.Abs(a.Item1 - b.Item1)
            + Math.Abs(a.Item2 - b.Item2) < 0.05f);

        Say();
        var usual = Pace();
        Say(50);
        // The base value is 100, so a current value of 50 halves the pace.
        Assert.Equal(usual / 2, Pace(), 0.3f);
        Say();
        Assert.Equal(usual, Pace(), 0.3f);

        void Say(params double[] speeds)
        {
            // Without arguments the list stays empty, and the player then walks at his usual speed
            // again.
            var abilities = new GASProto();
            foreach (var speed in speeds)
                abilities.AttributeList.Add(new AttributeProto
                    { Key = GameplayFlag.GAS_ATTRIBUTE_UNIT_LOCOMOTION_MOVEMENTSPEED, BaseValue = 100, CurrentValue = speed });
            player.Data!.TryUpdateGASData(abilities);
        }

        float Pace()
        {
            // Half a second of walking brings him up to speed before his velocity is read.
            TestGround.Hold("W", 0.5);
            return player.Motor.Velocity.Length();
        }
    }
}
