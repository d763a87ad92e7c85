using Veyra.Base.Authored;
using Veyra.Protocol;

namespace Veyra.World.Player;

/// <summary>The player lies dead until the server lets them respawn.</summary>
public sealed class DeadState : PlayerStateBase
{
    public const string Clip = "Animation/Transitions/Npc/Male/GroundPosture/anim_npc_male_die_ground.asset";

    /// <summary>Seconds before the request to respawn, and between two requests.</summary>
    const float RebornTime = 5;

    /// <summary>Share of the speed that is lost in each physics step.</summary>
    public const float Friction = 0.2f;

    float deadTime;

    /// <summary>True while a request to respawn is running or has been accepted.</summary>
    bool isReborn;

    public override bool LeavesHandsFree => false;

    public override void OnEnter()
    {
        deadTime = 0;
        isReborn = false;
        Owner.EventComp.SendEvent(EntityEventId.CanControlRagdoll, false);
        InputManager.EnterMode<DisableAllMode>();
        Input.SetCanOpenPhone(false);
        Animation.SetBodyIKWeight(0);
        Animation.SetLayerWeight(AnimLayers.AdditiveBodyDefault, 0);
        Animation.Play(Clip);
        // Skips the fall if the player already lay on the ground.
        if (States.LastState is not NearDeadState)
            Animation.SetNormalizedTime(Clip, 0);
        CameraManager.SwitchCameraMode(CameraMode.ThirdPerson);
        CameraManager.SwitchTarget(Owner.Transform, true, true);
        MuiTool.EffectTool?.ToggleDeathEffect(true);
        AudioManager.SetDeathState();
        Trace.PostEvent("Dead", attributes: new Dictionary<string, string>
        {
            ["sceneId"] = SceneManager.MainSceneCfgId.ToString(), ["position"] = FormattableString.Invariant($"{Owner.Transform.Position}"),
        });
    }

    public override void OnUpdate(float deltaTime)
    {
        if (isReborn)
            return;
        if (DataManager.Player is { BaseStatus: not { IsDead: true } })
        {
            States.ChangeState<MoveState>();
            return;
        }
        deadTime += deltaTime;
        // After the end of a match, its result screens control the camera.
        if (deadTime > CameraManager.Death.Patience && CameraManager.Death.Murderer != null
            && CameraManager.CurrentMode == CameraMode.ThirdPerson)
            CameraManager.SwitchCameraMode(CameraMode.Death);
        if (deadTime > RebornTime && SceneManager.UniverseType != SceneTypeEnumProto.Dungeon)
            AskForRebirth().Forget();
    }

    public override void UpdateVelocity(PlayerMoveComp comp, ref Vector3 velocity, float deltaTime) => velocity *= 1 - Friction;

    public override void OnExit()
    {
        base.OnExit();
        CameraManager.Death.SetMurderer(null);
        // The camera may still show the killer.
        if (CameraManager.CurrentMode == CameraMode.Death)
        {
            CameraManager.SwitchCameraMode(CameraMode.ThirdPerson);
            CameraManager.SwitchTarget(Owner.Transform, false, true);
        }
        Owner.EventComp.SendEvent(EntityEventId.CanControlRagdoll, true);
        Animation.SetBodyIKWeight(1);
        if (!isReborn)
            InputManager.ExitMode<DisableAllMode>();
        MuiTool.EffectTool?.ToggleDeathEffect(false);
        AudioManager.SetHealthState(HealthState.NormalHealth);
    }

    async Task AskForRebirth()
    {
        deadTime = 0;
        isReborn = true;
        var answer = await NetCmd.Reborn(new RebornReq());
        if (!answer.IsOk())
        {
            isReborn = false;
            MLog.Error?.Log(LogModule.Player + "DeadState OnUpdate: dead -- reborn failed: " + answer.Error.msg);
            return;
        }
        if (answer.Data.PlayerInfo is { } alive)
            DataManager.Player_Update(alive);
        // The keys stay disabled during the teleport, which disables them itself.
        InputManager.ExitMode<DisableAllMode>();
        EventManager.SendEvent(PlayerEvents.PlayerReborn, answer.Data);
    }
}
