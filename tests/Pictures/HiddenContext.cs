/*
 * Starts SDL's video system without a screen, makes a hidden 64 by 64 window with an OpenGL 4.5
 * core context, and returns the bindings that draw into it.
 */
using SDL;
using Silk.NET.OpenGL;
using static SDL.SDL3;

namespace PicturesTests;

/// An OpenGL context without a visible window.
static unsafe class HiddenContext
{
    internal static GL Open()
    {
        Environment.SetEnvironmentVariable("SDL_VIDEO_DRIVER", "offscreen");
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO))
            throw new InvalidOperationException(SDL_GetError());
        // SDL reads these attributes when it makes the window and the context, so they must be set
        // before both.
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 4);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 5);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        var window = SDL_CreateWindow("hidden"u8, 64, 64, SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_HIDDEN);
        // A failed window is null and makes this call fail too, so one check covers both.
        var context = SDL_GL_CreateContext(window);
        if (context == null)
            throw new InvalidOperationException(SDL_GetError());
        return GL.GetApi(name => SDL_GL_GetProcAddress(name));
    }
}
