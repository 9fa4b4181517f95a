/*
 * Builds the GLSL program that draws textured quads and tells it the size of the target. The
 * constructor compiles both sources and ties the samplers to their texture slots once. Use has to
 * run before a list is drawn, as it makes the program current and sets the scale from that list's
 * target.
 */
using System.Numerics;
using System.Text;
using Raylib_cs;
using Tarnwick.Engine;

namespace Tarnwick.Window;

/// The shader of everything that is drawn: textures tinted by the colour of the vertices, with added light and a share of grey.
sealed unsafe class QuadShader
{
    /// <summary>
    /// Maps pixels to clip space: at a width of 800 the scale is 2/800, so x = 200 becomes 0.5 - 1
    /// = -0.5. The slot arrives as a float; adding 0.5 before the cut rounds it, so 2.999 still
    /// gives 3.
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
    /// Has no #version line, since the constructor puts one in front. Light is multiplied by alpha,
    /// so a fully transparent pixel gains none, and effect.a = 1 turns the lit sum wholly grey.
    /// </summary>
    const string Pixel = """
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
        void main()
        {
            vec4 paint = read(uv) * color;
            vec3 sum = paint.rgb + effect.rgb * paint.a;
            result = vec4(mix(sum, vec3(dot(sum, vec3(0.299, 0.587, 0.114))), effect.a), paint.a);
        }
        """;

    readonly uint id;
    readonly int scale;

    public QuadShader()
    {
        var version = DrawList.MostTextures > 1 ? "#version 330\n" : "#version 330\n#define ONE_TEXTURE\n";
        fixed (
            byte* corner = Ended(Corner),
                pixel = Ended(version + Pixel)
        )
            id = Rlgl.LoadShaderCode((sbyte*)corner, (sbyte*)pixel);
        scale = Find("scale");
        // Uniforms go to the current program, so it has to be enabled before the samplers are set.
        Rlgl.EnableShader(id);
        for (var slot = 0; slot < DrawList.Slots; slot++)
        {
            var index = slot;
            // With ONE_TEXTURE the other samplers are unread and may have location -1, which
            // OpenGL ignores.
            Rlgl.SetUniform(Find("texture" + slot), &index, (int)ShaderUniformDataType.Int, 1);
        }
    }

    /// <summary>
    /// The native side reads up to a zero byte, which GetBytes doesn't add.
    /// </summary>
    static byte[] Ended(string text) => Encoding.ASCII.GetBytes(text + "\0");

    int Find(string uniform)
    {
        fixed (byte* name = Ended(uniform))
            return Rlgl.GetLocationUniform(id, (sbyte*)name);
    }

    public void Use(DrawList list)
    {
        Rlgl.EnableShader(id);
        var factor = new Vector2(2) / list.targetSize;
        Rlgl.SetUniform(scale, &factor, (int)ShaderUniformDataType.Vec2, 1);
    }
}
