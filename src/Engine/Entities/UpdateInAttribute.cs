namespace Engine.Entities;

/// The group in which a system, or a group, runs.
[AttributeUsage(AttributeTargets.Class)]
public sealed class UpdateInAttribute<TGroup>(Place place = Place.Middle) : Attribute, IPlacement where TGroup : SystemGroup
{
    Type IPlacement.Group => typeof(TGroup);

    Place IPlacement.Place => place;
}
