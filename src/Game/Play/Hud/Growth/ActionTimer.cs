using Veyra.Protocol;

namespace Veyra.Play.Hud;

/// Tells the server, which decides what it is worth, for how long the player has done something that he gets better by.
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
