namespace Veyra.Stage.Effects;

/// What is seen around somebody who strikes a pose: a moment after it began, until it ends.
public sealed class PoseEffect
{
    /// Seconds: until somebody ends it.
    public const float Endless = 9999;

    Effect effect;
    int turn;

    /// The delay in milliseconds.
    public async Task Show(Controller owner, string path, int bone, int delay, float seconds = Endless, Vector3 place = default)
    {
        End();
        var mine = turn;
        await Frame.Delay(delay / 1000f);
        if (mine != turn || owner.GetBoneTransform((BoneInfoUtil.BoneType)bone) is not { } at)
            return;
        if (path == "")
        {
            MLog.Warning?.Log(LogModule.Player + "PoseState: effectFilePath is null or empty");
            return;
        }
        var shown = await EffectManager.PlayWithFreeTime(path, seconds, at, place, rotation: System.Numerics.Quaternion.Identity);
        if (mine == turn)
            effect = shown;
        else
            EffectManager.Free(shown);
    }

    public void End()
    {
        turn++;
        EffectManager.Free(effect);
        effect = default;
    }
}
