using System.Text.Json;
using Engine.Drawing;
using Engine.Interface;
using Engine.Platform;

namespace Veyra.Play.Feedback;

/// <summary>A slot for one picture of a report. The picture is uploaded as soon as the player has chosen it.</summary>
public sealed class FeedbackUploadWidget : UIWidget<FeedbackUploadWidgetView>
{
    /// <summary>Longest side in pixels of an uploaded picture; larger ones are scaled down.</summary>
    const int LongestSide = 1024;

    /// <summary>Asks the player for a picture. Returns its path, or null if the player cancels. Tests replace it.</summary>
    public static Func<Task<string?>> Pick { get; set; } =
        static () => FileDialog.Choose(LocalizationManager.Translate("选择图片"),
            LocalizationManager.Translate("图片"), "png;jpg;jpeg;webp;gif;bmp");

    bool isUploading;
    volatile float uploaded;

    /// <summary>The picture's name on the server; empty if the slot has no picture.</summary>
    public string ImageOrVideoUrl { get; private set; } = "";

    protected override Task OnCreate()
    {
        View.uploadButton.onClick = () =>
        {
            if (!isUploading)
                OnUploadButtonClick().Forget();
        };
        View.removeButton.onClick = InitView;
        InitView();
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (isUploading)
            View.uploadProgressBar.SetValue(uploaded);
    }

    void InitView()
    {
        ImageOrVideoUrl = "";
        isUploading = false;
        View.photoImage.Style.BackgroundImage = null;
        Show(hasPicture: false, isBusy: false);
    }

    void Show(bool hasPicture, bool isBusy)
    {
        View.addImage.IsShown = !hasPicture && !isBusy;
        View.photoImage.IsShown = hasPicture;
        View.removeButton.IsShown = hasPicture;
        View.uploadProgressBar.IsShown = isBusy;
    }

    /// <summary>Lets the player choose a picture and uploads it. The slot stays empty if the server refuses the picture.</summary>
    async Task OnUploadButtonClick()
    {
        isUploading = true;
        if (await Pick() is not { } path || RootElement == null)
        {
            isUploading = false;
            return;
        }
        Show(hasPicture: false, isBusy: true);
        View.uploadProgressBar.SetValue(0);
        try
        {
            var picture = await Task.Run(() => Load(path));
            ImageOrVideoUrl = await FeedbackSender.SendPicture(path, share => uploaded = share) ?? "";
            if (RootElement == null)
                return;
            if (ImageOrVideoUrl != "")
            {
                View.photoImage.Style.BackgroundImage =
                    new TexturePicture(new Texture(picture.Width, picture.Height, picture.Pixels, path));
                Show(hasPicture: true, isBusy: false);
                return;
            }
        }
        catch (Exception fault) when (fault is IOException or InvalidDataException or UnauthorizedAccessException or JsonException)
        {
            Log.Warning($"无法加载图片: {path}: {fault.Message}");
        }
        if (RootElement == null)
            return;
        MuiUtil.Refuse("#图片没有上传");
        InitView();
    }

    static Picture Load(string path)
    {
        var picture = Picture.Load(path);
        var scale = (float)LongestSide / Math.Max(picture.Width, picture.Height);
        return scale >= 1 ? picture
            : picture.Resized(Math.Max((int)(picture.Width * scale), 1), Math.Max((int)(picture.Height * scale), 1));
    }
}
