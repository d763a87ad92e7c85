using Engine;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using Veyra.Gameplay.Modules.UI;
using Veyra.MLogRuntime;

namespace Veyra.Gameplay.Modules.BigWorld;

/// The police has caught the player: he reads it, all goes black, and he finds himself before the station, free again.
[StandIn("the vehicle that he would have to leave first")]
public sealed class PlayerArrestFSM
{
    /// In seconds.
    const float OnArrestTimeOut = 0.4f, cameraFadeWaitTime = 6, Blackout = 1.5f, RebornTimeOut = 5;
    const int RebornTipsShowTime = 7;

    bool isArrested;

    /// While he is in their hands, another word of it changes nothing.
    public void Start()
    {
        if (!isArrested)
            Arrest().Forget();
    }

    async Task Arrest()
    {
        MLog.Info?.Log(LogModule.Player + "进入被捕状态");
        isArrested = true;
        try
        {
            await TakeAway();
            if (!PlayerManager.IsPlayerSpawned)
                return;
            // The flight down to him keeps the keys from him itself.
            CameraManager.SwitchCameraMode(CameraMode.Entrance);
            if (await Wait(RebornTimeOut))
                MuiUtil.ShowCommonTips(new TextTipInfo { tip = "#BAIL_PAID", ShowTime = RebornTipsShowTime });
        }
        finally
        {
            isArrested = false;
        }
    }

    static async Task TakeAway()
    {
        InputManager.EnterMode<DisableAllMode>();
        PlayerManager.Controller.Alive()?.InputComp.ResetInput();
        try
        {
            if (!await Wait(OnArrestTimeOut))
                return;
            CameraManager.SwitchCameraMode(CameraMode.Death);
            await UIManager.Open<WastedPanel>();
            if (!await Wait(cameraFadeWaitTime))
                return;
            await UIManager.Open<BlackPanel>();
            await UIManager.Close(PanelEnum.Wasted);
            if (await Wait(Blackout))
                await PlayerManager.AfterArrestedReborn();
        }
        finally
        {
            InputManager.ExitMode<DisableAllMode>();
            await UIManager.Close(PanelEnum.Wasted);
            await UIManager.Close(PanelEnum.Black);
        }
    }

    /// False when he has left the city meanwhile.
    static async Task<bool> Wait(float seconds)
    {
        await Frame.Delay(seconds);
        return PlayerManager.IsPlayerSpawned;
    }
}
