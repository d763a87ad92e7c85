using Engine.Assets;
using Engine.Drawing;
using Engine.Interface;

namespace Veyra.Play.Start.Update;

/// Three views of the city, seen as by somebody who rides past: what is near moves faster than what is far. They fade into
/// each other for as long as the player waits.
sealed class SplashViews(Element place)
{
    /// Seconds for each, and to fade into the next.
    const float Length = 11, Fade = 2;

    /// Both layers are larger than the screen, and move by these shares of it in the time of one view.
    const float FarSize = 1.06f, NearSize = 1.16f, FarWay = 0.02f, NearWay = 0.07f;

    static readonly string[] names = ["Bridge", "Park", "Night"];

    readonly List<AssetHandle> handles = [];
    bool isGone;

    /// While much is loaded some frames take long: then it moves on more slowly, and doesn't jump.
    static float Step => Math.Min(Time.UnscaledDelta, 0.05f);

    internal async Task Show()
    {
        for (var i = 0; !isGone; i = (i + 1) % names.Length)
            // Nobody minds waiting for a picture while the one before still moves.
            await Move(await Load(names[i]), direction: i % 2 == 0 ? 1 : -1);
    }

    internal void End()
    {
        isGone = true;
        foreach (var handle in handles)
            handle.Release();
    }

    /// Returns when the next one may come; this one goes on until that hides it.
    async Task Move(Element view, int direction)
    {
        Go().Forget();
        for (var time = 0f; time < Length - Fade && !isGone; time += Step)
            await Frame.Next();

        async Task Go()
        {
            for (var time = 0f; time < Length && !isGone; time += Step)
            {
                view.Style.Opacity = Math.Min(time / Fade, 1);
                var way = direction * (0.5f - time / Length);
                Put(view.Children[0], FarSize, way * FarWay);
                Put(view.Children[1], NearSize, way * NearWay);
                await Frame.Next();
            }
            if (!isGone)
                place.Remove(view);
        }
    }

    static void Put(Element layer, float size, float way)
    {
        layer.Style.Scale = new Vector2(size);
        layer.Style.Translate = new Length2(Engine.Interface.Length.Percent(way * 100), 0);
    }

    async Task<Element> Load(string name)
    {
        var view = new Element { Name = name };
        view.AddClass("screen");
        foreach (var layer in new[] { "Far.jpg", "Near.webp" })
        {
            var address = $"Update/SplashScreen/{name}_{layer}";
            var shown = new Element();
            shown.AddClass("screen");
            shown.AddClass("film");
            view.Add(shown);
            if (!AssetStore.With(address).Has(address))
                continue;
            var handle = AssetStore.With(address).Load(address);
            handles.Add(handle);
            await handle;
            if (handle.Status == AssetStatus.Succeed)
                shown.Style.BackgroundImage = new TexturePicture(handle.Get<Texture>()!);
        }
        view.Style.Opacity = 0;
        place.Add(view);
        return view;
    }
}
