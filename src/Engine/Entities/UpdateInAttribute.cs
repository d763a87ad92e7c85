namespace Engine.Entities;

/// <summary>Names the group in which a system or another group runs.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class UpdateInAttribute<TGroup>(Place place = Place.Middle) : Attribute, IPlacement where TGroup : SystemGroup
{
    Type IPlacement.Group => typeof(TGroup);

    Place IPlacement.Place => place;
}
