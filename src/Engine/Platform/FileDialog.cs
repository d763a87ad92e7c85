using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Engine.Platform;

/// <summary>The system's dialog to select a file.</summary>
public static unsafe class FileDialog
{
    /// <summary>
    /// Shows the dialog and returns the selected path. <paramref name="endings"/> are separated like "png;jpg". Returns null if the player
    /// cancels or the system has no such dialog.
    /// </summary>
    public static Task<string?> Choose(string title, string kind, string endings)
    {
        var question = new Question(title, kind, endings);
        if (SDL_WasInit(SDL_InitFlags.SDL_INIT_VIDEO) == 0)
            question.Answer(null);
        else
            question.Ask();
        return question.Chosen;
    }

    /// <summary>An open dialog. It keeps its native strings in memory until the result arrives, which may happen on any thread.</summary>
    sealed class Question(string title, string kind, string endings)
    {
        readonly TaskCompletionSource<string?> chosen = new(TaskCreationOptions.RunContinuationsAsynchronously);
        readonly SDL_DialogFileFilter* filter = (SDL_DialogFileFilter*)NativeMemory.AllocZeroed((nuint)sizeof(SDL_DialogFileFilter));
        readonly IntPtr name = Marshal.StringToCoTaskMemUTF8(kind), pattern = Marshal.StringToCoTaskMemUTF8(endings);

        internal Task<string?> Chosen => chosen.Task;

        internal void Ask()
        {
            filter->name = (byte*)name;
            filter->pattern = (byte*)pattern;
            var properties = SDL_CreateProperties();
            SDL_SetStringProperty(properties, SDL_PROP_FILE_DIALOG_TITLE_STRING, title);
            SDL_SetPointerProperty(properties, SDL_PROP_FILE_DIALOG_FILTERS_POINTER, (IntPtr)filter);
            SDL_SetNumberProperty(properties, SDL_PROP_FILE_DIALOG_NFILTERS_NUMBER, 1);
            SDL_ShowFileDialogWithProperties(SDL_FileDialogType.SDL_FILEDIALOG_OPENFILE, &Hear, GCHandle.ToIntPtr(GCHandle.Alloc(this)),
                properties);
            SDL_DestroyProperties(properties);
        }

        internal void Answer(string? file)
        {
            Marshal.FreeCoTaskMem(name);
            Marshal.FreeCoTaskMem(pattern);
            NativeMemory.Free(filter);
            chosen.SetResult(file);
        }

        [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
        static void Hear(IntPtr question, byte** files, int filter)
        {
            var handle = GCHandle.FromIntPtr(question);
            if (files == null)
                Log.Warning($"The file dialog can't be opened: {SDL_GetError()}.");
            ((Question)handle.Target!).Answer(files == null || *files == null ? null : Marshal.PtrToStringUTF8((IntPtr)(*files)));
            handle.Free();
        }
    }
}
