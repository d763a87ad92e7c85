using System.Collections.Concurrent;

namespace Engine.Drawing;

/// <summary>
/// The graphics card's copy of a resource. Only the drawer that made a copy may delete it, so released copies wait in a queue.
/// </summary>
abstract class DeviceCopy
{
    internal static readonly ConcurrentQueue<DeviceCopy> Released = new();

    internal int Version;

    internal abstract void Delete();
}
