using Engine.Physics;

namespace CitySim.Traffic.Collisions;

/// <summary>Remembers what has hit a car last, so that repeated contacts of two bodies that push each other count as one hit.</summary>
public struct Blow
{
    /// <summary>Seconds without contact after which the next one is a new hit.</summary>
    const double Apart = 1;

    Collider? by;
    double touchedAt;

    /// <summary>Returns whether this contact is a new hit.</summary>
    internal bool IsNew(Collider? other)
    {
        var isNew = other != by || Time.Now - touchedAt > Apart;
        (by, touchedAt) = (other, Time.Now);
        return isNew;
    }
}
