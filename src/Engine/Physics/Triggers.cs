/*
 * Turns overlapping bounds into enter, stay and exit calls. Notice collects candidate pairs during
 * the step, and Report then tests the exact shapes: first of the pairs already inside, then of the
 * newly noticed ones. Forget ends the pairs of a disabled collider, possibly while Report is still
 * calling receivers.
 */
using Jitter2.Collision;

namespace Engine.Physics;

/// <summary>Tracks which colliders are inside which triggers.</summary>
static class Triggers
{
    static readonly HashSet<(Collider A, Collider B)> noticed = [];
    static readonly List<(Collider A, Collider B)> inside = [];
    /// <summary>
    /// Copy that Report walks through, so that receivers can change the list of inside pairs
    /// meanwhile.
    /// </summary>
    static readonly List<(Collider A, Collider B)> toTell = [];
    static readonly Lock gate = new();

    /// <summary>Remembers a pair whose bounds overlap. Called in parallel by several threads.</summary>
    internal static void Notice(Collider a, Collider b)
    {
        // Orders the pair by hash code, so that both orders become one entry: with hashes 7 and 4,
        // the collider with 4 comes first either way.
        lock (gate)
            noticed.Add(a.GetHashCode() < b.GetHashCode() ? (a, b) : (b, a));
    }

    /// <summary>Reports all changes after a physics step. Receivers may disable colliders, which removes pairs from the list.</summary>
    internal static void Report()
    {
        toTell.Clear();
        toTell.AddRange(inside);
        foreach (var pair in toTell)
        {
            // Keeps a pair that is already inside from entering again in the second loop.
            noticed.Remove(pair);
            if (Overlap(pair.A, pair.B))
                Tell(pair, static (receiver, other) => receiver.OnTriggerStay(other));
            else if (inside.Remove(pair))
                Tell(pair, static (receiver, other) => receiver.OnTriggerExit(other));
        }
        toTell.Clear();
        toTell.AddRange(noticed);
        noticed.Clear();
        foreach (var pair in toTell)
            if (Overlap(pair.A, pair.B))
            {
                // Added before the receivers are told, so that Forget finds the pair and reports
                // its exit if one of them disables a collider.
                inside.Add(pair);
                Tell(pair, static (receiver, other) => receiver.OnTriggerEnter(other));
            }
    }

    /// <summary>Removes a collider that was disabled and reports that it has left all triggers.</summary>
    internal static void Forget(Collider collider)
    {
        // Runs backwards because entries are removed. A receiver may disable further colliders and
        // shorten the list by several entries, so the index is checked again.
        for (var i = inside.Count - 1; i >= 0; i--)
            if (i < inside.Count && (ReferenceEquals(inside[i].A, collider) || ReferenceEquals(inside[i].B, collider)))
            {
                var pair = inside[i];
                // Removed before the call, so that a nested Forget can't report the same exit
                // twice.
                inside.RemoveAt(i);
                Tell(pair, static (receiver, other) => receiver.OnTriggerExit(other));
            }
    }

    static bool Overlap(Collider a, Collider b)
    {
        foreach (var first in a.Shapes)
            foreach (var second in b.Shapes)
                if (NarrowPhase.Overlap(first, second, first.RigidBody.Orientation, second.RigidBody.Orientation, first.RigidBody.Position,
                    second.RigidBody.Position))
                    return true;
        return false;
    }

    static void Tell((Collider A, Collider B) pair, Action<ITriggerReceiver, Collider> call)
    {
        Tell(pair.A, pair.B, call);
        Tell(pair.B, pair.A, call);
    }

    static void Tell(Collider listener, Collider other, Action<ITriggerReceiver, Collider> call)
    {
        // Receivers sit on the body's object if there is a body, otherwise on the collider's own.
        var components = (listener.Body?.Object ?? listener.Object).Components;
        for (var i = 0; i < components.Count; i++)
            if (components[i] is ITriggerReceiver receiver)
                try
                {
                    // An exception is logged here, so the remaining receivers still get their
                    // call.
                    call(receiver, other);
                }
                catch (Exception exception)
                {
                    Log.Exception(exception, $"{receiver.GetType().Name} of '{listener.Object.Name}' at a trigger");
                }
    }
}
