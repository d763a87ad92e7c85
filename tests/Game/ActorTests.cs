using Engine.Physics;
using Veyra.Base.Authored;
using Veyra.Base.Framework;
using Veyra.Protocol;

namespace GameTests;

public class ActorTests
{
    const int Busy = 243, Warm = 7;

    readonly ManualClock clock = new();
    readonly GameLoop loop;

    public ActorTests() => loop = new GameLoop(clock);

    /// A flag that lies there already counts. One timer runs for each name, until it is stopped, and none outlives its thing.
    [Fact]
    public void Hooks_answer_to_flags_and_timers()
    {
        var body = new SceneObject("thing");
        var solid = body.Add<BoxCollider>();
        var lid = new SceneObject("Lid", body.Transform).Add<FlaggedPart>();
        lid.Turned = new System.Numerics.Vector3(0, 90, 0);
        body.Add<InitialActorConfig>().actorModelBaseList =
        [
            new SOCfgActorModelObject
            {
                Hooks =
                [
                    On(Busy, GameplayFlagEvent.Add, new ActorHookAction_CreateTimer { TimerName = "blow", Duration = 1, IsRepeating = true }),
                    On(Busy, GameplayFlagEvent.Remove, new ActorHookAction_CancelTimer { TimerName = "blow" }),
                    On(Warm, GameplayFlagEvent.Both, new ActorHookAction_SetAnimatorBool { BoolName = "Lid", BoolValue = true }),
                    new ActorHook
                    {
                        HookEvent = new ActorHookEvent_TriggerTimer { TimerKey = "blow" },
                        HookActions = [new ActorHookAction_SetColliderEnable { IsEnable = false }],
                    },
                ],
            },
        ];
        var data = Core.IData.Create<NetObjectData>();
        data.InitData(WithFlags(Busy));
        var thing = body.Add<NetObject>();
        Assert.True(thing.Init(data).IsCompletedSuccessfully);

        Assert.True(IsStruck());
        data.UpdateData(WithFlags(Warm));
        Assert.False(IsStruck());
        Assert.InRange(lid.Transform.LocalAngles.Y, 89, 91);

        data.UpdateData(WithFlags(Busy, Warm));
        Assert.True(IsStruck());
        thing.RemoveComp<ActorComp>();
        Assert.False(IsStruck());

        bool IsStruck()
        {
            solid.IsEnabled = true;
            for (var i = 0; i < 15; i++)
            {
                clock.Advance(0.1);
                loop.Step();
                TimeWheelManager.Global.Update();
            }
            return !solid.IsEnabled;
        }
    }

    static ActorHook On(int flag, GameplayFlagEvent change, BaseActorHookAction action) => new()
    {
        HookEvent = new ActorHookEvent_Flag { FlagItem = new(flag), FlagEventType = change }, HookActions = [action],
    };

    static SceneObjectUpdate WithFlags(params int[] flags)
    {
        var info = new GASProto();
        foreach (var flag in flags)
            info.GameplayFlagList.Add(new GameplayFlagProto { Flag = flag, Stack = 1 });
        return new SceneObjectUpdate { EntityId = 5, GasInfo = info, Transform = new TransformSnapShot { Position = new(), Rotate = new() } };
    }
}
