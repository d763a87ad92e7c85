/*
 * Turns parsed template data into a flat array of nodes in two passes. Add, Read and AddComponent
 * first walk the tree recursively, collecting the nodes and queuing each component with its
 * source. Only then are the component members read, with this tree passed along so that Refer can
 * resolve paths to objects anywhere in it. Faults inside an object are reported to the context and
 * reading goes on.
 */
using System.Text.Json;
using Engine.Assets;

namespace Engine;

/// <summary>Reads the tree of a template. All objects and components are read before the fields, which may refer to any of them.</summary>
sealed class TemplateTree
{
    readonly IDataContext context;
    readonly List<TemplateNode> nodes = [];
    readonly List<(TemplateComponent Component, DataNode Source)> components = [];

    TemplateTree(IDataContext context) => this.context = context;

    internal static TemplateNode[] Read(DataNode root, IDataContext context)
    {
        var tree = new TemplateTree(context);
        // If the root isn't an object, the exception leaves this method; for a child, the catch
        // around its parent's member reports it.
        tree.Add(root, -1);
        var values = new DataValues(context, tree);
        foreach (var (component, source) in tree.components)
            component.Members = values.ReadMembers(component.Type, source);
        return [.. tree.nodes];
    }

    /// <summary>
    /// Returns a reference to an object of the template, given by its path from the root, such as "Body/Head". The root is "".
    /// </summary>
    internal DataValue Refer(Type type, DataNode source)
    {
        // "Body/Head" goes from the root to its child Body, then to Head below that. An empty path
        // has no parts and stays at the root. Among siblings of the same name, the first one read
        // is taken.
        var node = nodes[0];
        foreach (var name in source.Text.Split('/', StringSplitOptions.RemoveEmptyEntries))
            node = nodes.Find(child => child.Parent == node.Index && child.Name == name)
                ?? throw new DataException(source.Line, $"the template has no object '{source.Text}'");
        var index = node.Index;
        // References are kept as functions of an instance's object array, so each copy gets its
        // own objects. The index fits because TemplateCopy creates objects in node order.
        if (type == typeof(SceneObject))
            return new DataValue(objects => objects[index]);
        if (type == typeof(Transform))
            return new DataValue(objects => objects[index].Transform);
        var place = node.Components.FindIndex(component => type.IsAssignableFrom(component.Type));
        if (place < 0)
            throw new DataException(source.Line, $"the object '{source.Text}' has no {type.Name}");
        // Skips the transform, which comes first in the object but isn't in the node's list: place
        // 1 is Components[2].
        return new DataValue(objects => objects[index].Components[place + 1]);
    }

    void Add(DataNode source, int parent)
    {
        if (source.Kind != JsonValueKind.Object)
            throw new DataException(source.Line,
                "a template is a tree of objects: { \"name\": …, \"components\": [ … ], \"children\": [ … ] }");
        // The index is taken before the children are read, so a parent precedes them, as
        // TemplateCopy needs to find the parent's object.
        var node = new TemplateNode { Name = source["name"]?.Text ?? "", Index = nodes.Count, Parent = parent };
        nodes.Add(node);
        foreach (var (name, value) in source.Members)
            try
            {
                Read(node, name, value);
            }
            catch (DataException exception)
            {
                context.Report(exception.Line, exception.Fault);
            }
    }

    void Read(TemplateNode node, string name, DataNode value)
    {
        switch (name)
        {
            // Already read in Add; without this case it would be reported as unknown.
            case "name":
                break;
            case "tag":
                node.Tag = value.Text;
                break;
            case "layer":
                var layer = Layers.Find(value.Text);
                node.Layer = layer >= 0 ? layer : throw new DataException(value.Line, $"no layer is called '{value.Text}'");
                break;
            case "active":
                node.IsActive = value.Kind != JsonValueKind.False;
                break;
            case "position":
                node.Position = DataValues.ToVector(value);
                break;
            case "angles":
                node.Rotation = Angles.ToRotation(DataValues.ToVector(value));
                break;
            case "scale":
                node.Scale = DataValues.ToVector(value);
                break;
            case "components":
                foreach (var component in value.Items)
                    AddComponent(node, component);
                break;
            case "children":
                foreach (var child in value.Items)
                    Add(child, node.Index);
                break;
            default:
                throw new DataException(value.Line, $"objects have no '{name}'");
        }
    }

    void AddComponent(TemplateNode node, DataNode source)
    {
        try
        {
            var name = source["$type"] ?? throw new DataException(source.Line, "\"$type\" must name the component");
            var component = new TemplateComponent(DataTypes.Find(name.Text, typeof(Component), name.Line));
            node.Components.Add(component);
            // Reached only if the type was found, so a rejected component is in neither list and
            // the places in both stay consistent.
            components.Add((component, source));
        }
        catch (DataException exception)
        {
            context.Report(exception.Line, exception.Fault);
        }
    }
}
