using System.Collections.Concurrent;

namespace Engine.Drawing;

/// The graphics card's side of a resource. Only the drawer that made it may delete it, so it waits in a queue for that.
abstract class DeviceCopy
{
    internal static readonly ConcurrentQueue<DeviceCopy> Released = new();

    internal int Version;

    internal abstract void Delete();
}
