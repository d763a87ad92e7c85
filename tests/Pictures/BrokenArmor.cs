/*
 * Takes two pictures of the player's view with the HUD: one with the vest at 25 of 50, and one
 * shortly after its value has dropped to 0. `Wear` sets the vest's state, and the waits in between
 * decide which moment of the display is seen.
 */
using PicturesTests.Walking;
using Veyra.Protocol;
using static PicturesTests.Walking.PlayHud;
using Flag = Veyra.Config.ConfigConst.GameplayFlag;

namespace PicturesTests;

/// <summary>A protective vest as the player sees it: half used up, and a moment after it has broken.</summary>
public class BrokenArmor : CoursePicture
{
    protected override Picture Take()
    {
        Camera.Object.DestroyNow();
        TestGround.Enter(content, new Vector3(0, 0.02f, -8));
        TestGround.WaitFor(PlayHud.Open());
        TestGround.WaitFor(ObjectPoolUtility.CreateInstance());
        TestGround.WaitFor(EffectManager.CreateInstance());
        Wear(50);
        Wear(25);
        TestGround.Hold("", 1.5);
        var whole = Graphics.Read();
        // The wait after this is only 0.2 s, against 1.5 s before, to catch the break while it is
        // fresh.
        Wear(0);
        TestGround.Hold("", 0.2);
        return Sheet.Of([whole, Graphics.Read()], 2);

        static void Wear(int armor)
        {
            var body = Attributes(health: 90);
            foreach (var (key, value) in new[]
                { (Flag.GAS_ATTRIBUTE_UNIT_COMBAT_ARMOR_MAX, 50), (Flag.GAS_ATTRIBUTE_UNIT_COMBAT_ARMOR_CURRENT, armor) })
                body.AttributeList.Add(new AttributeProto { Key = key, CurrentValue = value });
            // The same values go out twice: as news addressed to the player's id, and straight
            // into the player's own data, where no id is given.
            Tell(new PlayerDataUpdate { EntityId = Self, GasInfo = body });
            TestGround.Player.Data!.UpdateData(new PlayerDataUpdate { GasInfo = body });
        }
    }
}
