namespace Engine;

/// <summary>An instance of a template that is being created. It stays inactive until it is finished.</summary>
sealed class TemplateCopy(TemplateNode[] nodes, Transform? parent)
{
    readonly SceneObject[] objects = new SceneObject[nodes.Length];
    int made, filled;

    internal SceneObject Root => objects[0];

    /// <summary>
    /// Does the next step and returns false when everything is done. All objects are created before any fields are set, because fields may
    /// refer to any object.
    /// </summary>
    internal bool MakeNext()
    {
        if (made < nodes.Length)
            Make(nodes[made], isRoot: made == 0);
        else if (filled < nodes.Length)
            Fill(nodes[filled].Components, objects[filled++].Components);
        else
            return false;
        return true;
    }

    internal SceneObject Finish()
    {
        Root.IsActive = nodes[0].IsActive;
        return Root;
    }

    void Make(TemplateNode node, bool isRoot)
    {
        var copy = new SceneObject(node.Name, isRoot ? parent : objects[node.Parent].Transform, active: node.IsActive && !isRoot)
            { Tag = node.Tag };
        objects[made++] = copy;
        if (node.Layer is { } layer)
            copy.Layer = layer;
        copy.Transform.SetLocalPose(node.Position, node.Rotation);
        copy.Transform.LocalScale = node.Scale;
        foreach (var component in node.Components)
            copy.Add(component.Make());
    }

    /// <summary>The transform is the first component and isn't part of the template's list.</summary>
    void Fill(List<TemplateComponent> patterns, IReadOnlyList<Component> components)
    {
        for (var i = 0; i < patterns.Count; i++)
            patterns[i].Fill(components[i + 1], objects);
    }
}
