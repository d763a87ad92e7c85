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
            var isReleased = false;
            try
            {
                isReleased = await TakeAway();
                // The entrance camera blocks the keys itself. It must have started before the picture fades in.
                if (isReleased && PlayerManager.IsPlayerSpawned)
                    CameraManager.SwitchCameraMode(CameraMode.Entrance);
                await Frame.Next();
            }
            finally
            {
                Tell(ArrestStep.Released);
            }
            if (isReleased && await Wait(RebornTimeOut))
                Tell(ArrestStep.BailPaid);
        }
        finally
        {
            IsArrested = false;
        }
    }

    /// <summary>Takes the player to the police station. Returns false if death or a change of scene has ended the arrest.</summary>
    static async Task<bool> TakeAway()
    {
        // Not DisableAllMode: it ends when a player who lay on the ground gets up.
        InputManager.EnterMode<ArrestMode>();
        PlayerManager.Controller.Alive()?.InputComp.ResetInput();
        try
        {
            if (!await Wait(OnArrestTimeOut))
                return false;
            EventManager.SendEvent(PlayerEvents.ForceExitVehicle);
            CameraManager.SwitchCameraMode(CameraMode.Death);
            Tell(ArrestStep.Caught);
            if (!await Wait(CameraFadeWaitTime))
                return false;
            Tell(ArrestStep.TakenAway);
            // If the connection is lost during the request, it is repeated after the outage.
            do
                if (!await Wait(Blackout))
                    return false;
            while (!await PlayerManager.AfterArrestedReborn() && !NetManager.IsOnline);
            return true;
        }
        finally
        {
            InputManager.ExitMode<ArrestMode>();
        }
    }

    static void Tell(ArrestStep step) => EventManager.SendEvent(PlayerEvents.PlayerArrested, step);

    /// <summary>
    /// Waits for this time, and until the end of an outage. Returns false as soon as the player is dead or has left the scene.
    /// </summary>
    static async Task<bool> Wait(float seconds)
    {
        for (var end = Time.Now + seconds; Time.Now < end || !NetManager.IsOnline; await Frame.Next())
            if (!PlayerManager.IsPlayerSpawned || DataManager.Player is { BaseStatus.IsDead: true })
                return false;
        return PlayerManager.IsPlayerSpawned;
    }
}
