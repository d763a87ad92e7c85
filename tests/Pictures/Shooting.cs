/*
 * Puts five guns into the player's hand one after the other and plays the same series of inputs
 * with each. See holds the inputs for a while and then takes a picture, seven for each gun, so
 * each row of the sheet belongs to one gun. Make builds the message that describes a weapon, and
 * Give hands it to the player's data; ShotTests arms its player with Give too.
 */
using PicturesTests.Walking;
using Veyra.Protocol;
using Xunit;

namespace PicturesTests;

/// <summary>
/// Each gun in the player's hand: carried, raised on the move, aimed, fired and reloaded, from the side and over the shoulder.
/// </summary>
public class Shooting : CoursePicture
{
    static readonly (int Gun, float Rate, int Rounds)[] guns =
        [(10001, 5, 12), (50001, 12, 30), (20001, 8, 30), (30001, 1.2f, 6), (40001, 0.8f, 5)];

    protected override Picture Take()
    {
        TestGround.Enter(content, new Vector3(0, 0.02f, 0));
        TestGround.WaitFor(NetManager.CreateInstance());
        TestGround.WaitFor(DataManager.CreateInstance());
        TestGround.WaitFor(ObjectPoolUtility.CreateInstance());
        TestGround.WaitFor(EffectManager.CreateInstance());
        TestGround.Box(new(0, 1, 9), new(5, 2, 0.4f), 0xB9674E);
        // A fixed seed makes the random numbers repeat from run to run.
        Rand.SetSeed(7);
        var side = TestGround.AddCamera(26);
        side.IsEnabled = false;
        var moments = new List<Picture>();
        foreach (var (gun, rate, rounds) in guns)
        {
            Give(gun, rate, rounds);
            See("", 0.6, false, false);
            See("", 0.5, true, false);
            See("D", 0.5, true, false);
            See("", 0.3, true, true);
            See("", 0.06, true, true, fromSide: false);
            // Reload stays pressed during the first of the two pictures and is released before the
            // second.
            InputManager.InputEvent.SendEvent(InputEventId.Reload, true);
            See("", 0.7, false, false);
            InputManager.InputEvent.SendEvent(InputEventId.Reload, false);
            See("", 2.5, false, false);
        }
        return Sheet.Of(moments, 7);

        // Aim and attack are sent anew on each call, so nothing stays pressed from the call
        // before. The side camera follows the player for the whole time; when it is disabled, the
        // view over the shoulder is left.
        void See(string keys, double seconds, bool aims, bool fires, bool fromSide = true)
        {
            InputManager.InputEvent.SendEvent(InputEventId.Aim, aims);
            InputManager.InputEvent.SendEvent(InputEventId.Attack, fires);
            TestGround.Hold(keys, seconds, () =>
            {
                var place = TestGround.Player.Transform.Position;
                side.Transform.Position = place + new Vector3(3.6f, 1.7f, 2.4f);
                side.Transform.LookAt(place + new Vector3(0, 1.05f, 0.2f));
                side.IsEnabled = fromSide;
            });
            side.IsEnabled = fromSide;
            // About one frame at 60 Hz, so that the picture is drawn after the last switch of the
            // camera.
            TestGround.Hold(keys, 0.017);
            moments.Add(Graphics.Read().Resized(420, 236));
        }
    }

    /// <summary>
    /// The update lists a single weapon cell, and -1 marks that neither a throwable nor a handheld
    /// item is active.
    /// </summary>
    internal static void Give(int gun, float rate, int rounds) => TestGround.Player.Data!.UpdateData(new PlayerDataUpdate
    {
        EquipProto = new EquipmentCompProto
        {
            ActiveThrowItemCellIndex = -1, ActiveHandheldCellIndex = -1,
            WeaponList = { new WeaponCellInfo { Weapon = Make(gun, rate, rounds) } },
        },
    });

    /// <summary>
    /// The rounds fill two attributes with the same number, and the rate becomes the base of
    /// enhancement 3. The id of the attached part follows from the gun: 10001 gives 100011.
    /// </summary>
    internal static WeaponProto Make(int gun, float rate, int rounds) => new()
    {
        WeaponId = gun, WeaponType = 1,
        Attributes =
        {
            new() { Key = 190, CurrentValue = rounds }, new() { Key = 191, CurrentValue = rounds },
            new() { Key = 192, CurrentValue = 2101 }, new() { Key = 203, CurrentValue = 1 },
        },
        WeaponGunData = new GunDataProto
        {
            GunId = gun, AppendixList = { new GunAppendixProto { AppendixCell = 1, AppendixId = gun * 10 + 1 } },
            EnhanceList =
            {
                new WeaponAppendixEnhanceProto { EnhanceType = 3, Base = rate },
                new WeaponAppendixEnhanceProto { EnhanceType = 9, Base = 100 },
            },
        },
    };
}
