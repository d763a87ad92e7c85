/*
 * Carries out one authored action at a time for ActorComp, whose hooks call Run when an event
 * matches them. An action changes the blackboard, the body of an actor, or the timers and effects
 * that the owner keeps. Values pass between actions through the blackboard, so an action that
 * saves one can feed a later action of the same hook. Mount and Play are started without being
 * awaited, so the next action may run before the new actor or effect exists.
 */
using Veyra.Base.Authored;

namespace Veyra.World.Abilities;

/// <summary>Runs the actions that designers attach to the hooks of actors.</summary>
static class ActorActions
{
    /// <summary>Lifetime in seconds of effects that last until they are destroyed.</summary>
    const float Endless = 2147483;

    /// <summary>
    /// Reused by each call of SetParts and empty between calls, so its loop does nothing for an
    /// actor without a body.
    /// </summary>
    static readonly List<FlaggedPart> parts = [];
    static readonly List<Engine.Physics.Collider> colliders = [];

    internal static void Run(BaseActorHookAction action, Actor actor, ActorComp owner)
    {
        var board = owner.Blackboard;
        switch (action)
        {
            // An action that follows in the same hook can't rely on the new actor, because its
            // body may still be loading.
            case ActorHookAction_CreateSubActor create:
                Mount(create, actor, owner).Forget();
                break;
            case ActorHookAction_SaveAsSlotActor save:
                // NameOf builds the same key that ActorComp.Find uses to resolve a slot, so both
                // must keep using it.
                board.Set(ActorComp.NameOf(save.SlotType), actor);
                break;
            case ActorHookAction_SaveAsBlackboardActor save:
                board.Set(save.SaveActorName, actor);
                break;
            case ActorHookAction_SetBlackboardValue set:
                board.SetValue(set.SetValue);
                break;
            case ActorHookAction_SetAnimatorBool set:
                SetParts(owner.Find(set.Actor, actor), set.BoolName, set.BoolValue, isFirstOnly: true);
                break;
            case ActorHookAction_SetAnimatorBoolByChild set:
                SetParts(owner.Find(set.Actor, actor), set.BoolName, set.BoolValue, isFirstOnly: false);
                break;
            case ActorHookAction_PlayEffectAction play:
                Play(play, actor, owner).Forget();
                break;
            case ActorHookAction_DestroyEffect end:
                owner.EndEffect(end.EffectId);
                break;
            case ActorHookAction_CreateTimer timer:
                owner.StartTimer(timer.TimerName, timer.Duration, timer.IsRepeating);
                break;
            case ActorHookAction_CancelTimer timer:
                owner.StopTimer(timer.TimerName);
                break;
            case ActorHookAction_PlayAnimation play:
                if (owner.Find(play.Actor, actor)?.Body?.GetInChildren<Engine.Animation.LayerPlayer>() is { } body
                    && AnimationManager.GetTransition(board.GetValue(play.AnimationPath) ?? "") is { } movement)
                    body.Layer(play.Layer).Play(movement).NormalizedTime = 0;
                break;
            case ActorHookAction_StopAnimation stop:
                if (owner.Find(stop.Actor, actor)?.Body?.GetInChildren<Engine.Animation.LayerPlayer>() is { } moved
                    && AnimationManager.GetTransition(board.GetValue(stop.AnimationPath) ?? "") is { } stopped)
                    foreach (var layer in moved.Layers)
                        layer.Find(stopped)?.Stop();
                break;
            case ActorHookAction_SetOutline outline:
                owner.Find(outline.Actor, actor)?.Body?.Get<CustomOutlineTrigger>()?.IsEnabled = outline.IsShow;
                break;
            case ActorHookAction_TreasureFlash flash:
                owner.Find(flash.Actor, actor)?.Body?.Get<ControlTreasureFlash>()?.IsEnabled = flash.IsFlash;
                break;
            case ActorHookAction_SearchPrefabPath search:
                // An unknown key leaves the earlier path on the blackboard.
                if (FlagData.PrefabDB.TryGetValue(board.GetValue(search.PrefabKey), out var path))
                    board.SaveValue(search.PrefabPath, path);
                break;
            case ActorHookAction_SearchSoCfgFlagAssets search:
                var key = board.GetValue(search.PrefabKey);
                // If several entries have the same flag id, the last one wins: of the ids 4, 7, 7,
                // key 7 selects the third.
                if (search.SoCfgFlagAssets?.AllAssetData.LastOrDefault(entry => entry.flag.id == key) is { } entry)
                    board.SaveValue(search.PrefabPath, entry.assetPath);
                break;
            case ActorHookAction_SaveAttributeCurrentValueToInt save:
                // A net id of 0 stands for the entity that owns these actors.
                var entity = board.GetValue(save.TargetNetId) is not 0 and var id ? NetEntityManager.Query(id) : owner.Host;
                if (entity?.BaseData?.GASData is { } abilities)
                {
                    // A missing attribute counts as 0. The cast below drops any fraction, so 7.9
                    // would be saved as 7.
                    var value = abilities.Attributes.GetValueOrDefault(save.AttributeFlag.id)?.CurrentValue ?? 0;
                    board.SaveValue(save.SaveValue, (int)value);
                }
                break;
            case ActorHookAction_PlaySound sound:
                AudioManager.Play3DAudioAt(sound.SoundName, actor.Body ?? owner.Host?.Object);
                break;
            case ActorHookAction_SetColliderEnable set:
                actor.Body?.GetAllInChildren(colliders);
                foreach (var collider in colliders)
                    collider.IsEnabled = set.IsEnable;
                // Must be emptied here, or a later call for an actor without a body would switch
                // these colliders again.
                colliders.Clear();
                break;
            default:
                MLog.Error?.Log(LogModule.Actor + "ActorActions: unsupported action " + action.GetType().Name);
                break;
        }
    }

    static void SetParts(Actor? actor, string name, bool isOn, bool isFirstOnly)
    {
        actor?.Body?.GetAllInChildren(parts);
        foreach (var part in parts)
            if (part.Object.Name == name)
            {
                part.Set(isOn);
                if (isFirstOnly)
                    break;
            }
        // Parts left in the list would be changed by the next call whose actor has no body.
        parts.Clear();
    }

    static async Task Mount(ActorHookAction_CreateSubActor create, Actor actor, ActorComp owner)
    {
        var model = GASDataManager.GetActorCfg(owner.Blackboard.GetValue(create.ActorId).id);
        // The mount is resolved before the model's body loads, so a later change to the slot or
        // blackboard name doesn't redirect it.
        if (model == null || owner.Find(create.Actor, actor) is not { } mount)
            MLog.Error?.Log(LogModule.Actor + "ActorActions: no actor " + create.ActorId.Value.id + ", or no actor to mount it on");
        else
            await owner.AddActor(model, mount);
    }

    /// <summary>Plays an effect on the entity's body, or at the entity's position if its body hasn't loaded yet.</summary>
    static async Task Play(ActorHookAction_PlayEffectAction play, Actor actor, ActorComp owner)
    {
        var entity = owner.Blackboard.GetValue(play.NetId);
        // With a net id of 0 the effect follows this actor's body, or else the entity's object.
        var body = entity == 0 ? (actor.Body ?? owner.Host?.Object)?.Transform : NetEntityManager.GetTransformByNetId(entity);
        var place = play.LocalPosition;
        if (body == null)
        {
            if (!DataManager.TryQuery(entity, out NetObjectData? thing))
                return;
            // Without a parent the offset has to be added to the recorded position: (10, 0, 5)
            // with an offset of (0, 1, 0) gives (10, 1, 5).
            place += thing.Position;
        }
        // A negative duration selects Endless, while 0 is passed on as it is. If the child at
        // ParentPath isn't found, the effect hangs on the body itself.
        var effect = await EffectManager.PlayWithFreeTime(owner.Blackboard.GetValue(play.EffectPath),
            play.Duration < 0 ? Endless : play.Duration, play.ParentPath == "" ? body : body?.Find(play.ParentPath) ?? body, place,
            Vector3.One, Angles.ToRotation(play.LocalRotation));
        // An effect numbered 0 isn't kept, so DestroyEffect can't end it. Keep frees the effect at
        // once if the owner was cleared while it loaded.
        if (play.EffectId != 0)
            owner.Keep(play.EffectId, effect);
    }
}
