using System.Numerics;
using System.Runtime.CompilerServices;
using Silk.NET.OpenGL;
using SkiaSharp;

namespace Engine;

/// <summary>Draws any number of sprites of one atlas in one call. Its GL objects live as long as the context.</summary>
sealed unsafe class SpritePass
{
    const string VertexShader = """
        #version 330 core
        layout(location = 0) in vec4 axes;
        layout(location = 1) in vec2 place;
        layout(location = 2) in vec4 source;
        layout(location = 3) in vec4 tint;
        layout(location = 4) in float white;
        uniform vec4 view; // middle, then 1 / half size
        out Look { vec2 point; vec4 tint; float white; } look;
        void main()
        {
            vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1);
            vec2 arm = corner - 0.5;
            vec2 position = place + axes.xy * arm.x + axes.zw * arm.y;
            gl_Position = vec4((position - view.xy) * view.zw, 0, 1);
            look.point = vec2(mix(source.x, source.z, corner.x), mix(source.w, source.y, corner.y));
            look.tint = vec4(tint.rgb * tint.a, tint.a);
            look.white = white;
        }
        """;
    const string FragmentShader = """
        #version 330 core
        in Look { vec2 point; vec4 tint; float white; } look;
        uniform sampler2D atlas;
        out vec4 color;
        void main()
        {
            vec4 paper = texture(atlas, look.point);
            color = paper * look.tint;
            if (look.white < 0)
            {
                vec3 shape = look.tint.rgb * (0.5 * paper.a + dot(paper.rgb, vec3(0.3, 0.6, 0.1)));
                float shine = smoothstep(0.66, 0.78, min(paper.r, min(paper.g, paper.b)) / max(paper.a, 0.01));
                shape = mix(shape, paper.rgb * (0.8 * look.tint.a), shine);
                color.rgb = mix(color.rgb, shape, -look.white);
            }
            else
                color.rgb = mix(color.rgb, vec3(0.96, 0.92, 0.83) * color.a, look.white);
        }
        """;

    readonly GL gl;
    readonly uint program, fields, buffer;
    readonly int view;
    readonly ConditionalWeakTable<SpriteAtlas, Texture> textures = [];

    /// <summary>Whether the context is gone, and all textures with it.</summary>
    public bool IsClosed { get; set; }

    public SpritePass(GL gl)
    {
        this.gl = gl;
        program = gl.CreateProgram();
        Compile(ShaderType.VertexShader, VertexShader);
        Compile(ShaderType.FragmentShader, FragmentShader);
        gl.LinkProgram(program);
        view = gl.GetUniformLocation(program, "view");

        fields = gl.GenVertexArray();
        buffer = gl.GenBuffer();
        gl.BindVertexArray(fields);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, buffer);
        Field(0, 4, VertexAttribPointerType.Float, 0);
        Field(1, 2, VertexAttribPointerType.Float, 16);
        Field(2, 4, VertexAttribPointerType.Float, 24);
        Field(3, 4, VertexAttribPointerType.UnsignedByte, 40);
        Field(4, 1, VertexAttribPointerType.Float, 44);
    }

    void Field(uint index, int count, VertexAttribPointerType type, int offset)
    {
        bool bytes = type == VertexAttribPointerType.UnsignedByte;
        gl.VertexAttribPointer(index, count, type, bytes, (uint)sizeof(SpriteInstance), (void*)offset);
        gl.VertexAttribDivisor(index, 1); // the next value for the next sprite, not for the next corner
        gl.EnableVertexAttribArray(index);
    }

    /// <summary>Draws into the framebuffer and the viewport that are bound, which show that much of the world around the middle.</summary>
    public void Draw(SpriteAtlas atlas, ReadOnlySpan<SpriteInstance> sprites, Vector2 middle, Vector2 reach)
    {
        gl.Disable(EnableCap.ScissorTest); // all that follows is set anew each time: Skia changes it in between
        gl.Disable(EnableCap.StencilTest);
        gl.Disable(EnableCap.DepthTest);
        gl.Disable(EnableCap.CullFace);
        gl.ColorMask(true, true, true, true);
        gl.Enable(EnableCap.Blend);
        gl.BlendEquation(BlendEquationModeEXT.FuncAdd);
        gl.BlendFunc(BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha); // colours are premultiplied
        gl.UseProgram(program);
        gl.Uniform4(view, middle.X, middle.Y, 1 / reach.X, 1 / reach.Y);
        gl.ActiveTexture(TextureUnit.Texture0);
        gl.BindTexture(TextureTarget.Texture2D, textures.GetValue(atlas, Upload).Id);
        gl.BindSampler(0, 0); // one of Skia's would overrule the filter of the texture
        gl.BindVertexArray(fields);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, buffer);
        gl.BufferData(BufferTargetARB.ArrayBuffer, sprites, BufferUsageARB.StreamDraw);
        gl.DrawArraysInstanced(PrimitiveType.TriangleStrip, 0, 4, (uint)sprites.Length);
    }

    Texture Upload(SpriteAtlas atlas)
    {
        uint id = gl.GenTexture();
        gl.BindTexture(TextureTarget.Texture2D, id);
        using SKPixmap pixels = atlas.Image.PeekPixels();
        gl.PixelStore(PixelStoreParameter.UnpackAlignment, 4);
        gl.PixelStore(PixelStoreParameter.UnpackRowLength, pixels.RowBytes / 4); // Skia leaves its own
        gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, (uint)pixels.Width, (uint)pixels.Height, 0,
            PixelFormat.Rgba, PixelType.UnsignedByte, (void*)pixels.GetPixels());
        gl.PixelStore(PixelStoreParameter.UnpackRowLength, 0);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)TextureMinFilter.LinearMipmapLinear);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)TextureMagFilter.Linear);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMaxLevel, SpriteAtlas.MipLevels);
        gl.GenerateMipmap(TextureTarget.Texture2D); // keeps small sprites smooth
        atlas.Disposing += () =>
        {
            if (!IsClosed)
                gl.DeleteTexture(id);
        };
        return new Texture(id);
    }

    void Compile(ShaderType type, string source)
    {
        uint shader = gl.CreateShader(type);
        gl.ShaderSource(shader, source);
        gl.CompileShader(shader);
        if (gl.GetShader(shader, ShaderParameterName.CompileStatus) == 0)
            throw new InvalidOperationException($"{type}: {gl.GetShaderInfoLog(shader)}");
        gl.AttachShader(program, shader);
        gl.DeleteShader(shader);
    }

    sealed record Texture(uint Id);
}
