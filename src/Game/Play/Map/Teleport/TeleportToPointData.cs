using Engine.Assets;

namespace Veyra.Play.Map;

/// <summary>
/// Settings for the camera's flight: up from the player in three steps, across to the destination, and down in three steps. Times are in
/// seconds and offsets in metres. Of the offsets for the way down, only Y is used.
/// </summary>
public sealed class TeleportToPointData : DataAsset
{
    public float initCameraOffset, initCameraTime, initCameraWaitTime;

    public Vector3 firstCameraHeightOffset, secondCameraHeightOffset, thirdCameraHeightOffset;
    public float firstCameraHeightTime, secondCameraHeightTime, thirdCameraHeightTime;
    public float firstCameraWaitTime, secondCameraWaitTime, thirdCameraWaitTime;

    public float moveToTargetTime, moveToTargetWaitTime;

    public Vector3 firstCameraLowerOffset, secondCameraLowerOffset, thirdCameraLowerOffset;
    public float firstCameraLowerTime, secondCameraLowerTime, thirdCameraLowerTime;
    public float firstCameraLowerWaitTime, secondCameraLowerWaitTime, thirdCameraLowerWaitTime;

    public float endCameraOffset, endCameraDistanceOffset, endCameraTime, endCameraWaitTime;

    internal Step[] Rises =>
    [
        new(firstCameraHeightOffset, firstCameraHeightTime, firstCameraWaitTime, "UI_Loading_Cam_1"),
        new(secondCameraHeightOffset, secondCameraHeightTime, secondCameraWaitTime, "UI_Loading_Cam_1"),
        new(thirdCameraHeightOffset, thirdCameraHeightTime, thirdCameraWaitTime, "UI_Loading_Cam_1"),
    ];

    internal Step[] Falls =>
    [
        new(firstCameraLowerOffset, firstCameraLowerTime, firstCameraLowerWaitTime, "UI_Loading_Cam_2"),
        new(secondCameraLowerOffset, secondCameraLowerTime, secondCameraLowerWaitTime, "UI_Loading_Cam_2"),
        new(thirdCameraLowerOffset, thirdCameraLowerTime, thirdCameraLowerWaitTime, "UI_Loading_Cam_3"),
    ];

    internal readonly record struct Step(Vector3 Offset, float Time, float WaitTime, string Sound);
}
