/*
 * Makes one proxy for three client services, whose calls all end in Invoke: it puts a copy of each
 * FrameDataUpdate into the list handed to Make, and answers everything with null.
 */
using System.Reflection;
using Veyra.NetModule;

namespace ServerTests;

/// Keeps the frames of the city, and lets all else go by.
public class FrameKeeper : DispatchProxy
{
    List<FrameDataUpdate> frames = [];

    public interface AllServices : SceneClientService, LogicClientService, GatewayClientService;

    public static AllServices Make(List<FrameDataUpdate> frames)
    {
        var service = Create<AllServices, FrameKeeper>();
        ((FrameKeeper)(object)service).frames = frames;
        return service;
    }

    protected override object? Invoke(MethodInfo? method, object?[]? arguments)
    {
        if (arguments![0] is not FrameDataUpdate frame)
            return null;
        // The list never holds the caller's own frame object, only a new one filled from it.
        var copy = new FrameDataUpdate();
        copy.CloneFrom(frame);
        frames.Add(copy);
        return null;
    }
}
