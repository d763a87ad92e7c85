using Veyra.Protocol;

namespace Veyra.World.Interaction;

/// One shakes it, and the better one does, the more falls. What flies is a picture: it lies in the bag with the server's word.
public sealed class FruitTree : FSCHandler
{
    const string Shake = "Animation/Transitions/Player/Interact/anim_chr_use_shake.asset";

    /// Of the events with the server.
    const int Gathered = 1;

    /// Metres above the ground between which fruit hangs, and how far from the trunk.
    const float Lowest = 3.2f, Highest = 4.4f, Wide = 1.2f;

    /// Seconds of each run of the marks.
    const float RunTime = 1.3f;

    bool isShaken;

    internal override float ArmLength => 0.8f;

    public override void OnStartSpecialInteract(PlayerController player) => Gather(player).Forget();

    protected internal override void OnServerMessage(TriggerClientEventNtf told)
    {
        if (told is not { EventType: Gathered, IntParamList: [> 0 and var count, var item] } || told.Uint64ParamList.Count == 0
            || NetEntityManager.GetTransformByNetId(told.Uint64ParamList[0]) is not { } gatherer)
            return;
        for (var i = 0; i < count; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.4f + told.ReceiverEntity % 7);
            var place = Transform.Position
                + new Vector3(sin * Wide, Lowest + (Highest - Lowest) * ((i * 0.37f + 0.2f) % 1), cos * Wide);
            FlyingFind.Show(item, place, gatherer, i * 0.12f).Forget();
        }
    }

    /// With the tree the game is over.
    protected override void OnDisable()
    {
        if (isShaken)
            EventManager.SendEvent(InteractionEvents.GameEnds);
    }

    async Task Gather(PlayerController player)
    {
        var way = (Transform.Position - player.Transform.Position) with { Y = 0 };
        if (way.LengthSquared() > 0.01f)
            player.SetRotation(Angles.Looking(way, Vector3.UnitY));
        player.FsmComp.ChangeState<NewInteractState>();
        player.FsmComp.GetState<NewInteractState>()!.Play(Shake);
        isShaken = true;
        var level = await InteractionQTE(RunTime);
        isShaken = false;
        TriggerServerEvent(Gathered, level);
        // Whatever has taken him away meanwhile has its own way on.
        if (player.Alive() != null && player.FsmComp.CurrentState is NewInteractState)
            player.FsmComp.ChangeState<MoveState>();
    }
}
