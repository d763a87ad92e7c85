namespace Engine.Interface;

/// <summary>Sends events from the root down to their target and back up, and queues events that are sent later.</summary>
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

    /// <summary>Queues an event until the current input event has been handled, or until the next layout.</summary>
    internal static void SendLater<T>(Element target, T e) where T : ElementEvent => waiting.Enqueue(() => Send(target, e));

    /// <summary>Sends all queued events, and those that their handlers queue. The limit only stops endless loops.</summary>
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
