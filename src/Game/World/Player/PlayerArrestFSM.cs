namespace Veyra.World.Player;

/// The police has caught the player: he reads it, all goes black, and he finds himself before the station, free again.
public sealed class PlayerArrestFSM
{
    /// In seconds.
    const float OnArrestTimeOut = 0.4f, CameraFadeWaitTime = 6, Blackout = 1.5f, RebornTimeOut = 5;

    public bool IsArrested { get; private set; }

    /// While he is in their hands, another word of it changes nothing.
    public void Start()
    {
        if (!IsArrested)
            Arrest().Forget();
    }

    async Task Arrest()
    {
        MLog.Info?.Log(LogModule.Player + "进入被捕状态");
        IsArrested = true;
        try
        {
            try
            {
                await TakeAway();
                // The flight down to him keeps the keys from him itself. It has begun when the picture opens.
                if (PlayerManager.IsPlayerSpawned)
                    CameraManager.SwitchCameraMode(CameraMode.Entrance);
                await Frame.Next();
            }
            finally
            {
                Tell(ArrestStep.Released);
            }
            if (await Wait(RebornTimeOut))
                Tell(ArrestStep.BailPaid);
        }
        finally
        {
            IsArrested = false;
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
            EventManager.SendEvent(PlayerEvents.ForceExitVehicle);
            CameraManager.SwitchCameraMode(CameraMode.Death);
            Tell(ArrestStep.Caught);
            if (!await Wait(CameraFadeWaitTime))
                return;
            Tell(ArrestStep.TakenAway);
            if (await Wait(Blackout))
                await PlayerManager.AfterArrestedReborn();
        }
        finally
        {
            InputManager.ExitMode<DisableAllMode>();
        }
    }

    static void Tell(ArrestStep step) => EventManager.SendEvent(PlayerEvents.PlayerArrested, step);

    /// False when he has left the city meanwhile.
    static async Task<bool> Wait(float seconds)
    {
        await Frame.Delay(seconds);
        return PlayerManager.IsPlayerSpawned;
    }
}
