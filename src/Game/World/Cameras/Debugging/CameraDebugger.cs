using Engine.Drawing;

namespace Veyra.World.Cameras;

/// <summary>Debugging aid that draws the camera's path and records its last frames.</summary>
public static class CameraDebugger
{
    const int QueueMaxLength = 60;

    /// <summary>Seconds for which a line is visible.</summary>
    const float LineTime = 5;

    /// <summary>
    /// Colours of the path's lines. A line gets the first colour whose length in metres is greater than the camera's movement in that
    /// frame. Longer movements are cuts and aren't drawn.
    /// </summary>
    static readonly (float Length, Color32 Color)[] colors =
        [(2, Color32.Rgb(0x00FF00)), (5, Color32.Rgb(0xFFEB04)), (10, Color32.Rgb(0xFF0000))];

    static readonly Queue<(Vector3 From, Vector3 To, Color32 Color, double Until)> trace = new();
    static Vector3 prevCameraPos;
    static uint cameraTraceTimerId, cameraInfoTimerId;

    /// <summary>The recorded frames, oldest first.</summary>
    public static List<CameraInfo> InfoList { get; } = [];

    static Transform Eye => CameraManager.CameraKit.CameraTrans;

    public static void StartDrawCameraTrace()
    {
        StopDrawCameraTrace();
        prevCameraPos = Eye.Position;
        cameraTraceTimerId = Timer.Global.FrameLoop(DrawTrace);
    }

    public static void StopDrawCameraTrace()
    {
        Timer.Global.Remove(cameraTraceTimerId);
        trace.Clear();
    }

    public static void StartRecordCameraInfo()
    {
        StopRecordCameraInfo();
        cameraInfoTimerId = Timer.Global.FrameLoop(Record);
    }

    public static void StopRecordCameraInfo()
    {
        Timer.Global.Remove(cameraInfoTimerId);
        InfoList.Clear();
    }

    static void DrawTrace()
    {
        var from = prevCameraPos;
        var to = prevCameraPos = Eye.Position;
        foreach (var (length, color) in colors)
            if (Vector3.Distance(from, to) < length)
            {
                trace.Enqueue((from, to, color, Time.Now + LineTime));
                break;
            }
        while (trace.TryPeek(out var oldest) && oldest.Until < Time.Now)
            trace.Dequeue();
        foreach (var line in trace)
            DebugLines.Draw(line.From, line.To, line.Color);
    }

    static void Record()
    {
        var position = Eye.Position;
        var angles = Eye.WorldAngles;
        var last = InfoList.Count > 0 ? InfoList[^1] : new CameraInfo(position, angles, 0, default, default);
        if (InfoList.Count == QueueMaxLength)
            InfoList.RemoveAt(0);
        InfoList.Add(new CameraInfo(position, angles, CameraManager.CameraKit.OriginalArmLength, position - last.Position, angles
            - last.EulerAngles));
    }
}
