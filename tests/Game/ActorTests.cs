/*
 * Checks how the hooks of an InitialActorConfig answer changes in the data of a thing or a person.
 * Each test builds a SceneObject with parts and hooks, calls Init with the first state, feeds
 * later states through UpdateData, and looks at the collider, the angles of the parts or the
 * blackboard. Time stands still until the ManualClock is advanced and the GameLoop stepped, which
 * the local functions IsStruck and Lit do before they answer.
 */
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

    /// <summary>
    /// Hooks for an added flag also run if the thing has the flag from the start. A repeating timer runs until it is cancelled or its thing
    /// disappears.
    /// </summary>
    [Fact]
    public void Hooks_react_to_flags_and_timers()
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
                    On(Busy, GameplayFlagEvent.Add,
                        new ActorHookAction_CreateTimer { TimerName = "blow", Duration = 1, IsRepeating = true }),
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
        // Busy is set before Init, so the timer can start only if the Add hook also runs for a
        // flag that is already there.
        data.InitData(WithFlags(Busy));
        var thing = body.Add<NetObject>();
        Assert.True(thing.Init(data).IsCompletedSuccessfully);

        Assert.True(IsStruck());
        // The new list replaces the old one: Busy is gone, which cancels the timer, and Warm is
        // new, which turns the lid by its 90 degrees.
        data.UpdateData(WithFlags(Warm));
        Assert.False(IsStruck());
        Assert.InRange(lid.Transform.LocalAngles.Y, 89, 91);

        data.UpdateData(WithFlags(Busy, Warm));
        Assert.True(IsStruck());
        // Busy stays set, so it is the removal of the component that must end the running timer.
        thing.RemoveComp<ActorComp>();
        Assert.False(IsStruck());

        bool IsStruck()
        {
            // Enabling the collider first makes each answer depend on this stretch alone. The 15
            // steps of 0.1 s make 1.5 s, enough for the timer of 1 s to fire.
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

    /// <summary>
    /// Another player's actors are made when he first uses an ability. A behaviour that the server reports twice begins only once. Client
    /// events are answered by their number. An action switches either the first part with a name or all of them.
    /// </summary>
    [Fact]
    public void Actors_of_people_react_to_behaviours_and_notices()
    {
        const int Sneeze = 12, Wave = 3;
        var body = new SceneObject("person");
        // Two parts with the same name tell the two actions apart: one turns the first lamp, the
        // other both.
        FlaggedPart[] lamps = [new SceneObject("Lamp", body.Transform).Add<FlaggedPart>(),
            new SceneObject("Lamp", body.Transform).Add<FlaggedPart>()];
        foreach (var lamp in lamps)
            lamp.Turned = new System.Numerics.Vector3(0, 90, 0);
        var count = new ActorBlackboardValue<int> { UseBlackboardValue = true, BlackboardName = "count" };
        body.Add<InitialActorConfig>().actorModelBaseList =
        [
            new SOCfgActorModelObject
            {
                Hooks =
                [
                    new ActorHook
                    {
                        HookEvent = new ActorHookEvent_Behavior { BehaviorId = new(Sneeze) },
                        HookActions = [new ActorHookAction_SetAnimatorBool { BoolName = "Lamp", BoolValue = true }],
                    },
                    new ActorHook
                    {
                        HookEvent = new ActorHookEvent_Behavior { BehaviorId = new(Sneeze), BehaviorEvent = BehaviorEvent.Remove },
                        HookActions = [new ActorHookAction_SetAnimatorBoolByChild { BoolName = "Lamp", BoolValue = true }],
                    },
                    new ActorHook
                    {
                        HookEvent = new ActorHookEvent_TriggerClientEvent { ClientEventId = new(Wave) },
                        HookActions =
                        [
                            new ActorHookAction_SetBlackboardValue { SetValue = new() { blackboardName = "count", intValue = 4 } },
                            new ActorHookAction_SetBlackboardValue
                            {
                                SetValue = new()
                                    { blackboardName = "count", floatValue = 0.5f, blackboardValueType = BlackboardValueType.Float },
                            },
                        ],
                    },
                ],
            },
        ];
        var data = Core.IData.Create<PlayerData>();
        data.InitData(With(new GASProto()));
        var person = body.Add<Person>();
        Assert.True(person.Init(data).IsCompletedSuccessfully);
        Assert.False(person.HasComp<ActorComp>());

        // The behaviour is found in two steps: UniqueId 8 in BehaviorList matches SelfId 8 in
        // ContextList, whose CfgId 12 is the one that the hooks wait for.
        var sneezes = new GASProto
        {
            BehaviorList = { new GASBehaviorInfo { UniqueId = 8 } },
            ContextList = { new GASContextProto { SelfId = 8, CfgId = Sneeze } },
        };
        data.UpdateData(With(sneezes));
        Assert.Equal((true, false), Lit());
        // The lamp is turned back by hand, so a second start of the same behaviour would show as
        // (true, false) again.
        lamps[0].Set(false);
        data.UpdateData(With(sneezes));
        Assert.Equal((false, false), Lit());
        // This state no longer lists behaviour 8, which counts as its removal, and the ByChild
        // action turns both lamps. No hook here listens to Warm.
        data.UpdateData(With(new GASProto { GameplayFlagList = { new GameplayFlagProto { Flag = Warm, Stack = 1 } } }));
        Assert.Equal((true, true), Lit());

        var actors = person.GetComp<ActorComp>()!;
        // Number 4 fits no hook, so the value stays at 0. Wave itself, 3, runs both actions.
        actors.OnClientEvent(Wave + 1);
        Assert.Equal(0, actors.Blackboard.GetValue(count));
        actors.OnClientEvent(Wave);
        // The int and the float share the name count, yet neither may overwrite the other.
        Assert.Equal((4, 0.5f), (actors.Blackboard.GetValue(count), actors.Blackboard.Get<float>("count")));

        (bool, bool) Lit()
        {
            // Eight steps of 0.1 s give a lamp 0.8 s to turn; more than 45 of its 90 degrees
            // counts as lit.
            for (var i = 0; i < 8; i++)
            {
                clock.Advance(0.1);
                loop.Step();
            }
            return (lamps[0].Transform.LocalAngles.Y > 45, lamps[1].Transform.LocalAngles.Y > 45);
        }

        static PlayerDataUpdate With(GASProto abilities) => new() { EntityId = 6, GasInfo = abilities };
    }

    /// <summary>
    /// Adds a GASComp but no ActorComp, so the test can see that the latter is made when the first
    /// ability arrives.
    /// </summary>
    sealed class Person : Controller
    {
        public override EntityType EntityType => EntityType.Ped;

        protected override async Task OnInit(BaseData data)
        {
            await base.OnInit(data);
            this.AddComp<GASComp>();
        }
    }

    static ActorHook On(int flag, GameplayFlagEvent change, BaseActorHookAction action) => new()
    {
        HookEvent = new ActorHookEvent_Flag { FlagItem = new(flag), FlagEventType = change }, HookActions = [action],
    };

    /// <summary>
    /// Builds a whole state, not a change: a flag that the data has and this list leaves out is
    /// thereby removed.
    /// </summary>
    static SceneObjectUpdate WithFlags(params int[] flags)
    {
        var info = new GASProto();
        foreach (var flag in flags)
            info.GameplayFlagList.Add(new GameplayFlagProto { Flag = flag, Stack = 1 });
        return new SceneObjectUpdate
            { EntityId = 5, GasInfo = info, Transform = new TransformSnapShot { Position = new(), Rotate = new() } };
    }
}
