namespace Veyra.World.Player;

/// <summary>Runs the player's arrest: a message, a fade to black, and the release at the police station.</summary>
public sealed class PlayerArrestFSM
{
    /// <summary>Seconds from the arrest to the message.</summary>
    const float OnArrestTimeOut = 0.4f;

    /// <summary>Seconds from the message to the fade to black.</summary>
    const float CameraFadeWaitTime = 6;

    /// <summary>Seconds for which the screen stays black.</summary>
    const float Blackout = 1.5f;

    /// <summary>Seconds from the release to the message about the bail.</summary>
    const float RebornTimeOut = 5;

    public bool IsArrested { get; private set; }

    /// <summary>Starts the arrest. Does nothing if one is already running.</summary>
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
                // The entrance camera blocks the keys itself. It must have started before the picture fades in.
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
        // Not DisableAllMode: it ends when a player who lay on the ground gets up.
        InputManager.EnterMode<ArrestMode>();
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
            InputManager.ExitMode<ArrestMode>();
        }
    }

    static void Tell(ArrestStep step) => EventManager.SendEvent(PlayerEvents.PlayerArrested, step);

    /// <summary>Waits for this time. Returns false if the player has left the scene meanwhile.</summary>
    static async Task<bool> Wait(float seconds)
    {
        await Frame.Delay(seconds);
        return PlayerManager.IsPlayerSpawned;
    }
}
