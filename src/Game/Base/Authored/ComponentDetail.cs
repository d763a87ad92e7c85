namespace Veyra.Base.Authored;

public partial class ComponentDetail
{
    public ComponentDetail() => componentDetailGUID = Guid.NewGuid().ToString();

    public ComponentDetail(string componentName, string componentGUID, IEnumerable<Property> properties) : this()
    {
        (this.componentName, this.componentGUID) = (componentName, componentGUID);
        this.properties.AddRange(properties.Select(static property => property.Clone()));
    }

    /// With a number of its own.
    public ComponentDetail Clone() => new(componentName, componentGUID, properties);

    /// The component has other parameters now: those that are still there keep their values.
    public void SynchronizeProperties(IReadOnlyCollection<Property> defined)
    {
        foreach (var parameter in defined)
            if (properties.Find(own => own.paramterGUID == parameter.paramterGUID) is { } known)
            {
                known.name = known.showName = parameter.name;
                (known.showType, known.type, known.tooltip) = (parameter.showType, parameter.type, parameter.tooltip);
            }
            else
                properties.Add(parameter.Clone());
        properties.RemoveAll(own => !defined.Any(parameter => parameter.paramterGUID == own.paramterGUID));
    }
}
