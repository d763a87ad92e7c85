using System.Collections.Concurrent;

namespace Engine.Interface;

/// <summary>A node of the user interface, with a style and children. Main thread only.</summary>
public partial class Element
{
    static readonly ConcurrentDictionary<Type, string[]> tagsOfType = new();

    readonly List<Element> children = [];
    readonly List<string> classes = [];
    string name = "";

    public Element()
    {
        Tags = tagsOfType.GetOrAdd(GetType(), ListTags);
        Style = new Style(this);
    }

    public string Name
    {
        get => name;
        set
        {
            if (name == value)
                return;
            name = value;
            MarkStyle();
        }
    }

    public Element? Parent { get; private set; }

    /// <summary>The root of the tree, if the element belongs to one; otherwise null.</summary>
    public Root? Root { get; private set; }

    /// <summary>The children in drawing order; later ones are drawn on top.</summary>
    public IReadOnlyList<Element> Children => children;

    internal List<Element> ChildList => children;

    /// <summary>The element that holds the children given in a document. For most elements it is the element itself.</summary>
    public virtual Element Content => this;

    public IReadOnlyList<string> Classes => classes;

    /// <summary>Names of the element's class and its base classes, used by selectors.</summary>
    internal string[] Tags { get; }

    public void Add(Element child) => Insert(children.Count, child);

    /// <summary>Inserts a child. If it has another parent, it is removed there first.</summary>
    public void Insert(int index, Element child)
    {
        for (var above = this; above != null; above = above.Parent)
            if (above == child)
                throw new ArgumentException($"{child} can't become a child of {this}, which lies inside of it.");
        if (child.Parent == this && children.IndexOf(child) < index)
            index--;
        child.Parent?.Remove(child);
        children.Insert(index, child);
        child.Parent = this;
        child.MarkStyle();
        if (Root != null)
            child.Attach(Root);
        MarkLayout();
    }

    public void Remove(Element child)
    {
        if (!TryRemove(child))
            throw new ArgumentException($"{child} isn't a child of {this}.");
    }

    public bool TryRemove(Element child)
    {
        if (child.Parent != this || !children.Remove(child))
            return false;
        if (Root != null)
            child.Detach();
        child.Parent = null;
        MarkLayout();
        return true;
    }

    public void RemoveAt(int index) => Remove(children[index]);

    public void Clear()
    {
        while (children.Count > 0)
            Remove(children[^1]);
    }

    public int IndexOf(Element child) => children.IndexOf(child);

    /// <summary>Moves the element in front of all its siblings.</summary>
    public void BringToFront() => Parent?.Move(this, Parent.children.Count);

    public void SendToBack() => Parent?.Move(this, 0);

    public void PlaceBehind(Element sibling) => sibling.Parent!.Move(this, sibling.Parent.IndexOf(sibling));

    public void PlaceInFront(Element sibling) => sibling.Parent!.Move(this, sibling.Parent.IndexOf(sibling) + 1);

    /// <summary>Returns true if the other element is this one or lies below it in the tree.</summary>
    public bool Holds(Element? other)
    {
        while (other != null && other != this)
            other = other.Parent;
        return other != null;
    }

    /// <summary>Returns the first matching element below this one in document order, or null.</summary>
    public T? Find<T>(string? name = null, string? className = null) where T : Element
    {
        foreach (var child in children)
        {
            if (child is T wanted && (name == null || child.name == name) && (className == null || child.HasClass(className)))
                return wanted;
            if (child.Find<T>(name, className) is { } below)
                return below;
        }
        return null;
    }

    public Element? Find(string name) => Find<Element>(name);

    /// <summary>Returns this element and everything below it, including the inner parts of controls.</summary>
    public IEnumerable<Element> Walk()
    {
        yield return this;
        for (var i = 0; i < children.Count; i++)
            foreach (var below in children[i].Walk())
                yield return below;
    }

    public bool HasClass(string name) => classes.Contains(name);

    public void AddClass(string name) => SetClass(name, true);

    public void RemoveClass(string name) => SetClass(name, false);

    public void SetClass(string name, bool isOn)
    {
        if (HasClass(name) == isOn)
            return;
        if (isOn)
            classes.Add(name);
        else
            classes.Remove(name);
        MarkStyle();
    }

    public void ClearClasses()
    {
        if (classes.Count == 0)
            return;
        classes.Clear();
        MarkStyle();
    }

    public override string ToString() => $"{GetType().Name} '{name}'";

    protected virtual void OnAttached() { }

    protected virtual void OnDetached() { }

    /// <summary>Returns true if the element's class or one of its base classes has this name.</summary>
    public bool IsA(string tag) => Array.IndexOf(Tags, tag) >= 0;

    private protected void Attach(Root root)
    {
        Root = root;
        OnAttached();
        for (var i = 0; i < children.Count; i++)
            children[i].Attach(root);
    }

    void Move(Element child, int index)
    {
        if (child.Parent != this)
        {
            Insert(index, child);
            return;
        }
        var old = children.IndexOf(child);
        if (old < index)
            index--;
        if (old == index)
            return;
        children.RemoveAt(old);
        children.Insert(index, child);
        MarkLayout();
    }

    void Detach()
    {
        Pointers.Forget(this);
        Focus.Forget(this);
        painting?.Release();
        for (var i = 0; i < children.Count; i++)
            children[i].Detach();
        OnDetached();
        Root = null;
    }

    static string[] ListTags(Type type)
    {
        var tags = new List<string>();
        for (var known = type; known != typeof(object); known = known!.BaseType)
            tags.Add(known!.Name);
        return [.. tags];
    }
}
