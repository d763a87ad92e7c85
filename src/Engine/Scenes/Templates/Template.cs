using Engine.Assets;
using Engine.Drawing;

namespace Engine;

/// A tree of objects with their components and the values of their fields, from which any number of copies are made.
/// All that it needs is loaded with it, so a copy is there at once.
public sealed class Template
{
    /// Stands in for a template that is missing.
    public static readonly Template Missing = MakeMissing();

    TemplateNode[] nodes;

    Template(string address, TemplateNode[] nodes)
    {
        Address = address;
        this.nodes = nodes;
    }

    public string Address { get; }

    public int ObjectCount => nodes.Length;

    /// Throws DataException where the text is no template at all. Wrong types and fields are reported and left out.
    public static Template Read(string address, ReadOnlySpan<byte> json, IDataContext context) =>
        new(address, TemplateTree.Read(DataNode.Parse(json), context));

    /// A copy in the place that the template gives it below its parent. Fields are set before any Awake.
    public SceneObject Instantiate(Transform? parent = null) => Instantiate(parent, nodes[0].Position, nodes[0].Rotation);

    public SceneObject Instantiate(Transform? parent, Vector3 localPosition, Quaternion localRotation)
    {
        var copy = new TemplateCopy(nodes, parent);
        while (copy.MakeNext()) { }
        copy.Root.Transform.SetLocalPose(localPosition, localRotation);
        return copy.Finish();
    }

    /// The same over as many frames as it takes not to be felt. It is done in the next frame at the earliest.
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
