/*
 * Compiles a shader when a material first names it and keeps the program for later draws. Use
 * looks the program up or has Build make it, enables it, then sets the scale for the shot's target
 * and the material's own values. Each fragment shader is Common followed by one entry of sources,
 * so an entry only adds its uniforms and main. All of it needs a current OpenGL context.
 */
using System.Numerics;
using Raylib_cs;
using Tarnwick.Engine;

namespace Tarnwick.Window;

/// The shaders by the names that materials use. The values of a material are uniforms of the same names.
sealed unsafe class ShaderStore
{
    /// <summary>
    /// Subtracting the sign of the scale lets one formula serve both directions. At a height of
    /// 600, a scale of 2/600 takes y = 0 to -1, while -2/600 takes it to 1 and so flips the
    /// picture.
    /// </summary>
    const string Corner = """
        #version 330
        in vec2 vertexPosition;
        in vec2 vertexTexCoord;
        in float vertexNormal;
        in vec4 vertexColor;
        in vec4 vertexTangent;
        uniform vec2 scale;
        out vec2 uv;
        out vec4 color;
        out vec4 effect;
        flat out int slot;
        void main()
        {
            uv = vertexTexCoord;
            color = vertexColor;
            effect = vertexTangent;
            slot = int(vertexNormal + 0.5);
            gl_Position = vec4(vertexPosition * scale - sign(scale), 0.0, 1.0);
        }
        """;

    /// <summary>
    /// Shared by the entries of sources. read picks the texture by slot, and lit adds light in
    /// proportion to alpha before mixing towards grey. around returns the highest alpha on a ring
    /// about the pixel: 12 steps of 0.5236 radians, 30 degrees each, make one full turn. Its reach
    /// is in texture coordinates, not pixels.
    /// </summary>
    const string Common = """
        #version 330
        in vec2 uv;
        in vec4 color;
        in vec4 effect;
        flat in int slot;
        uniform sampler2D texture0, texture1, texture2, texture3, texture4, texture5, texture6, texture7;
        out vec4 result;
        vec4 read(vec2 at)
        {
            #ifndef ONE_TEXTURE
            if (slot == 1) return texture(texture1, at);
            if (slot == 2) return texture(texture2, at);
            if (slot == 3) return texture(texture3, at);
            if (slot == 4) return texture(texture4, at);
            if (slot == 5) return texture(texture5, at);
            if (slot == 6) return texture(texture6, at);
            if (slot == 7) return texture(texture7, at);
            #endif
            return texture(texture0, at);
        }
        vec4 lit(vec4 paint)
        {
            vec3 sum = paint.rgb + effect.rgb * paint.a;
            return vec4(mix(sum, vec3(dot(sum, vec3(0.299, 0.587, 0.114))), effect.a), paint.a);
        }
        float around(vec2 reach)
        {
            float most = 0.0;
            for (int i = 0; i < 12; i++)
            {
                float turn = float(i) * 0.5236;
                most = max(most, read(uv + vec2(cos(turn), sin(turn)) * reach).a);
            }
            return most;
        }
        """;

    /// <summary>
    /// The lines are weighted by 1 - alpha, so they show only where the picture leaves room. In
    /// "outline", a pixel with alpha 0.25 beside a solid one gets a line of 0.75 if the other
    /// factors are 1, and the sum is 1. An _OutlineSaturation of 0 keeps the colour and -1 makes it
    /// grey, whereas in "icon" a _Saturation of 1 keeps it and 0 makes it grey.
    /// </summary>
    static readonly Dictionary<string, string> sources = new()
    {
        ["default"] = "void main() { result = lit(read(uv) * color); }",
        // A line of one colour around the picture; transparent means none.
        ["outline"] = """
            uniform vec4 _Outline;
            uniform float _OutlineSaturation;
            void main()
            {
                vec4 paint = lit(read(uv) * color);
                float line = around(vec2(4.0) / vec2(textureSize(texture0, 0))) * (1.0 - paint.a) * _Outline.a * color.a;
                vec3 tone = mix(vec3(dot(_Outline.rgb, vec3(0.333))), _Outline.rgb, 1.0 + _OutlineSaturation);
                result = vec4(paint.rgb + tone * line, paint.a + line);
            }
            """,
        // Skill icons: less saturated during the cooldown, tinted by kind.
        ["icon"] = """
            uniform float _Saturation;
            uniform vec4 _Tint;
            uniform vec4 _Color;
            void main()
            {
                vec4 paint = read(uv) * color * _Color;
                vec3 grey = vec3(dot(paint.rgb, vec3(0.299, 0.587, 0.114)));
                vec3 tone = mix(grey, paint.rgb, _Saturation);
                result = lit(vec4(mix(tone, tone * _Tint.rgb, _Tint.a), paint.a));
            }
            """,
        // An outline around a figure that another camera drew into the texture.
        ["silhouette"] = """
            uniform vec4 _Color;
            uniform float _DeltaX;
            uniform float _DeltaY;
            void main()
            {
                float line = around(vec2(_DeltaX, _DeltaY)) * (1.0 - read(uv).a) * _Color.a * color.a;
                result = vec4(_Color.rgb * line, line);
            }
            """,
    };

    sealed class Program
    {
        public uint id;
        public int scale;
        public readonly Dictionary<string, int> uniforms = [];

        /// <summary>
        /// Asks the driver once per name. A name the shader doesn't use is remembered too, as -1,
        /// and setting that location does nothing. The id has to be set before the first call.
        /// </summary>
        public int Find(string name)
        {
            if (uniforms.TryGetValue(name, out var location))
                return location;
            fixed (byte* text = System.Text.Encoding.ASCII.GetBytes(name + "\0"))
                return uniforms[name] = Rlgl.GetLocationUniform(id, (sbyte*)text);
        }
    }

    /// <summary>
    /// Keyed by the name asked for, even an unknown one, so the warning in Build comes once per
    /// name.
    /// </summary>
    readonly Dictionary<string, Program> programs = [];

    public void Use(Engine.Material material, Shot shot, TextureStore textures)
    {
        if (!programs.TryGetValue(material.Shader, out var program))
            programs[material.Shader] = program = Build(material.Shader);
        Rlgl.EnableShader(program.id);
        // Textures are read from the top, so render targets are drawn upside down.
        var size = shot.list.targetSize;
        var scale = new Vector2(2 / size.X, (shot.target == null ? 2 : -2) / size.Y);
        Rlgl.SetUniform(program.scale, &scale, (int)ShaderUniformDataType.Vec2, 1);
        // Materials with the same shader share one program, and a uniform keeps its last value. A
        // material therefore has to list each value its shader reads.
        foreach (var (name, color) in material.Colors)
        {
            var value = new Vector4(color.R, color.G, color.B, color.A);
            Rlgl.SetUniform(program.Find(name), &value, (int)ShaderUniformDataType.Vec4, 1);
        }
        foreach (var (name, number) in material.Floats)
        {
            // The address of a foreach variable can't be taken, hence the copy.
            var value = number;
            Rlgl.SetUniform(program.Find(name), &value, (int)ShaderUniformDataType.Float, 1);
        }
    }

    static Program Build(string name)
    {
        if (!sources.TryGetValue(name, out var source))
        {
            Log.Warning($"No shader is called \"{name}\"; the plain one takes its place");
            source = sources["default"];
        }
        // #version has to stay ahead of the define, so the define goes in right after it.
        var common = DrawList.MostTextures > 1 ? Common : Common.Replace("#version 330", "#version 330\n#define ONE_TEXTURE");
        var program = new Program();
        fixed (
            byte* corner = System.Text.Encoding.ASCII.GetBytes(Corner + "\0"),
                pixel = System.Text.Encoding.ASCII.GetBytes(common + "\n" + source + "\0")
        )
            program.id = Rlgl.LoadShaderCode((sbyte*)corner, (sbyte*)pixel);
        program.scale = program.Find("scale");
        // The sampler numbers are stored in the program, so setting them once here is enough. The
        // program stays enabled afterwards.
        Rlgl.EnableShader(program.id);
        for (var slot = 0; slot < DrawList.Slots; slot++)
        {
            var index = slot;
            Rlgl.SetUniform(program.Find("texture" + slot), &index, (int)ShaderUniformDataType.Int, 1);
        }
        return program;
    }
}
