namespace Engine;

/// A copy of a template in the making. It sleeps until it is finished.
sealed class TemplateCopy(TemplateNode[] nodes, Transform? parent)
{
    readonly SceneObject[] objects = new SceneObject[nodes.Length];
    int made;

    internal SceneObject Root => objects[0];

    /// False when all objects are there.
    internal bool MakeNext()
    {
        if (made == nodes.Length)
            return false;
        var node = nodes[made];
        var isRoot = made == 0;
        var copy = new SceneObject(node.Name, isRoot ? parent : objects[node.Parent].Transform, active: node.IsActive && !isRoot)
            { Tag = node.Tag };
        objects[made++] = copy;
        if (node.Layer is { } layer)
            copy.Layer = layer;
        copy.Transform.SetLocalPose(node.Position, node.Rotation);
        copy.Transform.LocalScale = node.Scale;
        foreach (var component in node.Components)
            copy.Add(component.Make());
        return true;
    }

    internal SceneObject Finish()
    {
        for (var i = 0; i < nodes.Length; i++)
            for (var j = 0; j < nodes[i].Components.Count; j++)
                nodes[i].Components[j].Fill(objects[i].Components[j + 1], objects);
        Root.IsActive = nodes[0].IsActive;
        return Root;
    }
}
