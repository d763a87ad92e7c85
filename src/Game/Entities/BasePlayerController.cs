namespace Veyra.Gameplay.Modules.BigWorld;

/// The local player or another one.
public abstract class BasePlayerController : Controller
{
    public PlayerData? Data { get; protected set; }
}
