using Engine.Physics;

namespace CitySim.Traffic.Collisions;

/// What has hit a car last. Two that push each other meet again and again: until they are apart, all of it is one blow.
public struct Blow
{
    /// Seconds without a contact after which they are apart.
    const double Apart = 1;

    Collider? by;
    double touchedAt;

    /// False while it goes on.
    internal bool IsNew(Collider? other)
    {
        var isNew = other != by || Time.Now - touchedAt > Apart;
        (by, touchedAt) = (other, Time.Now);
        return isNew;
    }
}
