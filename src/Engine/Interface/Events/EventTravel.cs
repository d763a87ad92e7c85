namespace Engine.Interface;

/// Takes events from the root down to their target and back up, and keeps those that wait for the end of a call.
static class EventTravel
{
    static readonly Stack<List<Element>> spare = [];
    static readonly Queue<Action> waiting = [];

    internal static void Send<T>(Element target, T e) where T : ElementEvent
    {
        var path = spare.TryPop(out var free) ? free : [];
        for (var element = target; element != null; element = e.Travels ? element.Parent : null)
            path.Add(element);
        var nearest = 0;
        if (e.NeedsEnabled)
            for (var i = path.Count - 1; i >= 0; i--)
                if (!path[i].IsEnabled)
                {
                    nearest = i + 1;
                    break;
                }
        e.Target = target;
        e.IsStopped = false;
        for (var i = path.Count - 1; i >= Math.Max(nearest, 1) && !e.IsStopped; i--)
            Hear(path[i], e, EventPhase.Down);
        if (nearest == 0 && !e.IsStopped)
            Hear(target, e, EventPhase.AtTarget);
        for (var i = Math.Max(nearest, 1); i < path.Count && !e.IsStopped; i++)
            Hear(path[i], e, EventPhase.Up);
        path.Clear();
        spare.Push(path);
    }

    /// Sent when the current input event has been dealt with, or with the next layout.
    internal static void SendLater<T>(Element target, T e) where T : ElementEvent => waiting.Enqueue(() => Send(target, e));

    /// What these events cause in turn is sent too, up to a limit that only a circle reaches.
    internal static void SendWaiting()
    {
        for (var left = 10000; left > 0 && waiting.TryDequeue(out var send); left--)
            send();
    }

    static void Hear<T>(Element element, T e, EventPhase phase) where T : ElementEvent
    {
        e.Current = element;
        e.Phase = phase;
        element.Hear(e);
    }
}
