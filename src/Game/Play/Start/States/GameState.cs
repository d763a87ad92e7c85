using System.Reflection;
using Veyra.Protocol;

namespace Veyra.Play.Start;

/// A part of the player's way. Its work begins when he comes here and ends when he leaves, wherever it stands then.
/// Whatever fails in it, he reads.
public abstract class GameState : FsmState<GameFsm>
{
    /// Servers that refuse get another chance after a second.
    const int Attempts = 3;

    /// Seconds after which none follows any more.
    const double Patience = 20;

    CancellationTokenSource stay = new();

    /// He has a body in a scene, and gets back to it by himself when the connection is lost.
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

    /// The work has ended in this fault, which is logged already.
    protected virtual void OnFault(Exception fault) => LaunchManager.EnterExceptionState(Update.NeededAssets.Explain(fault));

    /// Waits for a step, and goes on only while the player is still here.
    protected async Task<T> Here<T>(Task<T> step)
    {
        var stay = this.stay.Token;
        var result = await step;
        stay.ThrowIfCancellationRequested();
        return result;
    }

    protected Task Here(Task step) => Here(WithResult(step));

    /// The server's answer. When it refuses again and again, a fault with its reason.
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
            // Whom the server sends away reads that already, and goes back to the title with it.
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
