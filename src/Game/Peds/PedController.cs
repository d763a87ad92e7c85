/*
 * Assembles another player from components that read his PlayerData: OnInit stores the data, sets
 * the id and adds the components. After that, the components do the showing, and this class itself
 * only checks the body's level of detail each frame and removes its body parts at the end.
 */
using Engine;
using Veyra.Gameplay.Config;
using Veyra.Gameplay.Lib;
using Veyra.MLogRuntime;

namespace Veyra.Gameplay.Modules.BigWorld;

/// Another player. He is where the server says, and does what it says; nothing here moves him by itself.
[StandIn("the weapons and vehicles of other players")]
public sealed class PedController : BasePlayerController
{
    public override EntityType EntityType => EntityType.Ped;

    public EventComp EventComp { get; private set; } = null!;

    public PedTransformComp TransformComp { get; private set; } = null!;

    public PedAnimationComp AnimationComp { get; private set; } = null!;

    protected override async Task OnInit(BaseData data)
    {
        Data = data as PlayerData;
        // Data of another kind ends up here too. The components are then not added, and their
        // properties remain null.
        if (Data == null)
        {
            MLog.Error?.Log(LogModule.Ped + "PedController.OnInit: PlayerData is null");
            return;
        }
        SetNetId(data.EntityId);
        await base.OnInit(data);
        EventComp = this.AddComp<EventComp>()!;
        // Added before the animation, which reads Speed from it; PedHoldComp in turn reads
        // AnimationComp.
        TransformComp = this.AddComp<PedTransformComp>()!;
        AnimationComp = this.AddComp<PedAnimationComp>()!;
        this.AddComp<PedHoldComp>();
        this.AddComp<WaterDetectionComp>();
        this.AddComp<AudioComp>();
        Dress();
        BodyPartsMap?.SetOpenLod(true).Forget();
    }

    protected override void OnUpdate(float deltaTime) => BodyPartsMap.Alive()?.CheckLod(NetId);

    protected override void OnDispose()
    {
        base.OnDispose();
        AvatarBodyPartsCenter.Remove(NetId);
    }
}
