using System.Reflection;
using Veyra.Protocol;

namespace Veyra.Play.Start;

/// <summary>
/// Base class for the states of <see cref="GameFsm"/>. The state's work starts when it is entered, and is cancelled when it is left. The
/// player is shown any fault.
/// </summary>
public abstract class GameState : FsmState<GameFsm>
{
    /// <summary>Number of times that a refused request is sent.</summary>
    const int Attempts = 3;

    /// <summary>Seconds after which a refused request isn't sent again.</summary>
    const double Patience = 20;

    CancellationTokenSource stay = new();

    /// <summary>Whether the player has a character in a scene during this state. If so, the client reconnects automatically.</summary>
    protected virtual bool IsPlaying => false;

    public sealed override void OnEnter()
    {
        Define.isPlaying = IsPlaying;
        MLog.Info?.Log(LogModule.Gameplay + GetType().Name + ".OnEnter()");
        stay = new CancellationTokenSource();
        Run(stay.Token).Forget(GetType().Name);
    }

    public override void OnExit() => stay.Cancel();

    protected abstract Task Work();

    /// <summary>Handles a fault that has ended the work and has been logged.</summary>
    protected virtual void OnFault(Exception fault) => LaunchManager.EnterExceptionState(Update.NeededAssets.Explain(fault));

    /// <summary>Waits for a step. Throws if the player has left this state in the meantime.</summary>
    protected async Task<T> Here<T>(Task<T> step)
    {
        var stay = this.stay.Token;
        var result = await step;
        stay.ThrowIfCancellationRequested();
        return result;
    }

    protected Task Here(Task step) => Here(WithResult(step));

    /// <summary>
    /// Sends a request and returns the answer. Repeats it if the server refuses, and finally throws with the server's reason.
    /// </summary>
    protected async Task<T> Ask<T>(string fault, string eventName, Func<Task<Result<T>>> request)
    {
        var start = Time.UnscaledNow;
        for (var attempt = 1; ; attempt++)
        {
            var answer = await Here(request());
            if (answer.IsOk())
                return answer.Data;
            if (!NetManager.IsConnected || attempt == Attempts || Time.UnscaledNow - start > Patience)
            {
                Trace.PostEvent(eventName);
                CrashReport.AddSceneData(fault, $"请求次数{attempt}");
                throw NetManager.Fault(fault, answer.Error);
            }
            MLog.Warning?.Log(LogModule.Gameplay + fault + answer.Error.msg);
            await Here(Pause());
        }

        static async Task Pause() => await Frame.DelayUnscaled(1);
    }

    async Task Run(CancellationToken stay)
    {
        try
        {
            await Work();
        }
        catch (Exception fault) when (fault is not OperationCanceledException)
        {
            MLog.Exception(fault, GetType().Name);
            // If the server has ended the session, the player is already reading why, and returns to the title.
            if (!stay.IsCancellationRequested && !NetManager.isPushSystem)
                OnFault(fault is TargetInvocationException { InnerException: { } cause } ? cause : fault);
        }
    }

    static async Task<bool> WithResult(Task step)
    {
        await step;
        return true;
    }
}
