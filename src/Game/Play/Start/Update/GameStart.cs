using System.Text.Json;
using Engine.Assets;
using Engine.Interface;
using Veyra.Play.Start.Update;

namespace Veyra.Play.Start.Update;

/// <summary>Entry point of the game: reads the version and the configuration, finds the files and opens the update screens.</summary>
public static class GameStart
{
    const string Platform = "win";

    /// <summary>Longest time to wait for each of the first files. After a timeout, a second attempt follows.</summary>
    public static TimeSpan Patience { get; set; } = TimeSpan.FromSeconds(15);

    /// <summary>
    /// Starts the game. With <paramref name="content"/> it runs from that source. Otherwise it uses packages and updates them from the
    /// given host, or from the built-in one. The website with the agreement can be replaced in the same way.
    /// </summary>
    public static async Task Run(Func<string, string> readBuiltInText, IAssetSource? content, string? assetHost, string? website = null)
    {
        StoreAccount.NoteFirstServers();
        Tags.AddFrom(typeof(MButton).Assembly);
        ControlHooks.Bind();
        LocalizationManager.Begin(readBuiltInText("texts"));
        await SplashPopUpsPanel.TryUntilDone("游戏文件不完整", () => ReadVersion(readBuiltInText, assetHost, website));
        Define.projectType = EProjectType.Bundle;
        Define.playMode = content == null ? EPlayMode.Host : EPlayMode.EditorSimulate;
        if (content != null)
            AssetStore.Open(UpdateConfig.GameplayPackageName, content);
        else
            await SplashPopUpsPanel.TryUntilDone("初始化失败", OpenUpdatePackageTwice);
        Task.Run(Font.Default.Prepare).Forget();
        await Update.Main.Start();
    }

    static Task ReadVersion(Func<string, string> readBuiltInText, string? assetHost, string? website)
    {
        if (readBuiltInText("appVersion").Trim().Split('|') is not [var version, var code]
            || !int.TryParse(code, out VersionManager.appVersionCode))
            throw new InvalidDataException("'appVersion' must look like 1.0.0|1.");
        Define.appVersion = VersionManager.appVersion = version;
        var config = JsonSerializer.Deserialize<AppConfig>(readBuiltInText("appConfig"))
            ?? throw new InvalidDataException("'appConfig' is empty.");
        VersionManager.hostServerIP = $"{assetHost ?? config.productionConfig.assetUrl}/{Platform}";
        ApprovalDocWidget.FilingNumber = config.filingNumber;
        ApprovalDocWidget.FilingPage = config.filingPage;
        SplashServicePanel.Website = website ?? config.websiteUrl;
        return Task.CompletedTask;
    }

    /// <summary>Loads the first files. Tries twice before the player is asked.</summary>
    static async Task OpenUpdatePackageTwice()
    {
        try
        {
            await OpenUpdatePackage();
        }
        catch (Exception exception) when (exception is IOException or TimeoutException)
        {
            MLog.Exception(exception, "Downloading the first files");
            await OpenUpdatePackage();
        }
    }

    /// <summary>
    /// Opens the package with the update screens, and downloads it first if it is incomplete. The game can't start without it, because it
    /// contains the fonts for error messages.
    /// </summary>
    static async Task OpenUpdatePackage()
    {
        // There is no screen to show progress yet, and the package is small.
        var timeout = Patience;
        var package = AssetPatchOperation.Open(UpdateConfig.UpdatePackageName);
        await package.UpdateManifestAsync(package.CompleteVersion ?? await package.RequestVersionAsync(timeout), timeout);
        var download = package.CreateDownload(retries: 0, timeout: timeout);
        var fault = "";
        download.Failed += (_, error) => fault = error;
        if (!await download.RunAsync())
            throw new IOException(fault);
        AssetStore.Open(package.Name, package);
    }
}
