/*
 * Opens the career page and fills it with a made-up player, so no server has to answer. Talk, the
 * body parts and the animations are set up before the panel that relies on them.
 */
using PicturesTests.Walking;
using Veyra.Config;
using Veyra.Protocol;

namespace PicturesTests;

/// <summary>The career page of another player.</summary>
public class CareerScreen : GamePicture
{
    protected override async Task Open()
    {
        await Talk.Begin();
        BodyParts.InitPartCfg();
        await AnimationManager.CreateInstance();
        Engine.Animation.Animations.RunIn(GameLoop.Current);
        // The same id as in the User below, set before the panel opens.
        StoreManager.Social.Data.CheckCareerRoleId = 3;
        var panel = await UIManager.Open<CareerPanel>();
        await panel!.ShowPlayer(new UserRes
        {
            User = new HumanBaseInfo { Id = 3, RoleId = 3, Name = "Mia 208", Gender = 2 },
            RoleLevel = 12, Worth = 1_250_000, TreasureEarn = 83_500,
            GrowthAttributeList = { new AttributeProto { Key = 6050105, CurrentValue = 9200 } },
        }, isOwn: false);
    }
}
