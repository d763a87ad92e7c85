namespace Veyra.Stage.Effects;

/// <summary>Shows an effect on a character during a pose.</summary>
public sealed class PoseEffect
{
    /// <summary>Duration in seconds for an effect that lasts until it is ended explicitly.</summary>
    public const float Endless = 9999;

    Effect effect;
    int turn;

    /// <summary>Shows the effect on a bone after a delay in milliseconds. It replaces the previous effect.</summary>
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
