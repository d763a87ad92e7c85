using Veyra.Protocol;

namespace Veyra.Play.Hud;

/// <summary>
/// Measures how long the player does something that trains a skill, and reports the seconds to the server, which decides on the progress.
/// </summary>
sealed class ActionTimer(int attributeKey, int interval)
{
    readonly UploadAttributeActionReq request = new() { AttributeKey = attributeKey };
    float time;

    internal void Update(bool isActing, float deltaTime)
    {
        if (isActing && (time += deltaTime) < interval || time == 0)
            return;
        request.DurationTime = (int)time;
        time = 0;
        if (request.DurationTime > 0)
            NetCmd.UploadAttributeAction(request);
    }
}
