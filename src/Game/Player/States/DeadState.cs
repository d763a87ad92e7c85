/*
 * Keeps the dead player on the ground without input, and asks the server to let him begin again.
 * Entering locks the input, plays the lying clip and shows the death effect. Each update then
 * looks whether the player data still calls him dead, and otherwise counts up to the next request.
 * He leaves either through the data, straight into MoveState, or through a granted request that
 * starts a teleport. _isReborn tells the two ways apart, so that the input lock is lifted once.
 */
using Engine;
using Veyra.Framework.Manager;
using Veyra.Framework.Monitoring;
using Veyra.Framework.UI;
using Veyra.Gameplay.Flow;
using Veyra.Gameplay.Manager;
using Veyra.Gameplay.Modules.UI;
using Veyra.MLogRuntime;
using Veyra.NetModule;

namespace Veyra.Gameplay.Modules.BigWorld.PlayerFsm;

/// He lies where he fell, until the server lets him begin again elsewhere.
public sealed class DeadState : PlayerStateBase
{
    public const string Clip = "Animation/Transitions/Npc/Male/GroundPosture/anim_npc_male_die_ground.asset";

    /// Seconds before he asks for it, the first time and after each refusal.
    const float _rebornTime = 5;

    /// Of his speed, what each physics step takes.
    public const float Friction = 0.2f;

    float _deadTime;

    /// He has asked, and waits or is on his way.
    bool _isReborn;

    public override void OnEnter()
    {
        (_deadTime, _isReborn) = (0, false);
        Owner.EventComp.SendEvent(EventId.CanControlRagdoll, false);
        InputManager.EnterMode<DisableAllMode>();
        States.SetCanOccupyHandsState(false);
        Input.SetCanOpenPhone(false);
        Animation.SetBodyIKWeight(0);
        Animation.SetLayerWeight(AnimLayers.AdditiveBodyDefault, 0);
        Animation.Play(Clip);
        // Who lies there already doesn't fall again.
        if (States.LastState is not NearDeadState)
            Animation.SetNormalizedTime(Clip, 0);
        CameraManager.SwitchCameraMode(CameraMode.ThirdPerson);
        CameraManager.SwitchTarget(Owner.Transform, true, true);
        MuiTool.EffectTool?.ToggleDeathEffect(true);
        Trace.PostEvent("Dead", attributes: new Dictionary<string, string>
        {
            ["sceneId"] = SceneManager.MainSceneCfgId.ToString(), ["position"] = FormattableString.Invariant($"{Owner.Transform.Position}"),
        });
        // Outside the city the open panels stay and no WastedPanel appears, so CloseWord checks
        // whether there is one to close.
        if (SceneManager.UniverseType != SceneTypeEnumProto.City)
            return;
        UIManager.CloseUIInFullLayer();
        UIManager.Open<WastedPanel>().Forget();
    }

    public override void OnUpdate(float deltaTime)
    {
        if (_isReborn)
            return;
        // Missing BaseStatus counts as alive here. Missing player data doesn't match, and he goes
        // on lying.
        if (DataManager.Player is { BaseStatus: not { IsDead: true } })
        {
            CloseWord();
            States.ChangeState<MoveState>();
            return;
        }
        _deadTime += deltaTime;
        if (_deadTime > _rebornTime && SceneManager.UniverseType != SceneTypeEnumProto.Dungeon)
            AskForRebirth().Forget();
    }

    /// <summary>
    /// Falls by a fifth with each step, whatever deltaTime is: 10 becomes 8, then 6.4.
    /// </summary>
    public override void UpdateVelocity(PlayerMoveComp comp, ref Vector3 velocity, float deltaTime) => velocity *= 1 - Friction;

    public override void OnExit()
    {
        base.OnExit();
        Owner.EventComp.SendEvent(EventId.CanControlRagdoll, true);
        Animation.SetBodyIKWeight(1);
        // After a granted request AskForRebirth has left the mode already.
        if (!_isReborn)
            InputManager.ExitMode<DisableAllMode>();
        MuiTool.EffectTool?.ToggleDeathEffect(false);
    }

    async Task AskForRebirth()
    {
        (_deadTime, _isReborn) = (0, true);
        // The flag is up before this wait, so OnUpdate neither counts nor asks a second time
        // meanwhile.
        var answer = await NetCmd.Reborn(new RebornReq());
        if (!answer.IsOk())
        {
            // The timer was set to zero before asking, so the next request comes after more than
            // five further seconds.
            _isReborn = false;
            MLog.Error?.Log(LogModule.Player + "DeadState OnUpdate: dead -- reborn failed: " + answer.Error.msg);
            return;
        }
        if (answer.Data.PlayerInfo is { } alive)
            DataManager.Player_Update(alive);
        CloseWord();
        // On the way there he has no keys either.
        InputManager.ExitMode<DisableAllMode>();
        Teleport.Start(answer.Data);
    }

    static void CloseWord()
    {
        if (UIManager.TryGetPanel<WastedPanel>(PanelEnum.Wasted, out _))
            UIManager.Close(PanelEnum.Wasted).Forget();
    }
}
