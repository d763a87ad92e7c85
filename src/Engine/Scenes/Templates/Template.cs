using Engine.Assets;
using Engine.Drawing;

namespace Engine;

/// <summary>
/// A tree of objects with components and field values, of which any number of instances can be created. All assets that it needs are loaded
/// with it, so instances are complete immediately.
/// </summary>
public sealed class Template
{
    /// <summary>Replaces missing templates.</summary>
    public static readonly Template Missing = MakeMissing();

    TemplateNode[] nodes;

    Template(string address, TemplateNode[] nodes)
    {
        Address = address;
        this.nodes = nodes;
    }

    public string Address { get; }

    /// <summary>
    /// Reads a template. Throws <see cref="DataException"/> if the text isn't a template at all. Unknown types and fields are reported and
    /// ignored.
    /// </summary>
    public static Template Read(string address, ReadOnlySpan<byte> json, IDataContext context) =>
        new(address, TemplateTree.Read(DataNode.Parse(json), context));

    /// <summary>
    /// Creates an instance at the position that the template has, relative to the parent. Fields are set before <see
    /// cref="Component.Awake"/> is called.
    /// </summary>
    public SceneObject Instantiate(Transform? parent = null) => Instantiate(parent, nodes[0].Position, nodes[0].Rotation);

    public SceneObject Instantiate(Transform? parent, Vector3 localPosition, Quaternion localRotation)
    {
        var copy = new TemplateCopy(nodes, parent);
        while (copy.MakeNext()) { }
        copy.Root.Transform.SetLocalPose(localPosition, localRotation);
        return copy.Finish();
    }

    /// <summary>
    /// Creates an instance over several frames, so that no frame is delayed. It is finished in the next frame at the earliest.
    /// </summary>
    public Instantiation InstantiateAsync(Transform? parent = null) => new(this, new TemplateCopy(nodes, parent), parent);

    internal void Renew(Template newer) => nodes = newer.nodes;

    static Template MakeMissing()
    {
        var renderer = new TemplateComponent(typeof(MeshRenderer));
        renderer.Members.Add((DataMember.Find(typeof(MeshRenderer), nameof(MeshRenderer.Mesh))!, new DataValue(Mesh.Missing)));
        var node = new TemplateNode { Name = "missing", Index = 0, Parent = -1 };
        node.Components.Add(renderer);
        return new Template("missing", [node]);
    }
}
