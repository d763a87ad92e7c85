namespace Veyra.Base.Authored;

public partial class ComponentDetail
{
    public ComponentDetail() => componentDetailGUID = Guid.NewGuid().ToString();

    public ComponentDetail(string componentName, string componentGUID, IEnumerable<Property> properties) : this()
    {
        (this.componentName, this.componentGUID) = (componentName, componentGUID);
        this.properties.AddRange(properties.Select(static property => property.Clone()));
    }

    /// <summary>Returns a copy with a new GUID.</summary>
    public ComponentDetail Clone() => new(componentName, componentGUID, properties);

    /// <summary>
    /// Updates the properties after the component's parameters have changed. Values of parameters that still exist are kept.
    /// </summary>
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
