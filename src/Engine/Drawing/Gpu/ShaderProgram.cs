using System.Numerics;
using System.Text;
using Raylib_cs;

namespace Quorvane.Engine;

/// <summary>A vertex and a pixel shader from the files beside the renderer, and the values that they are given.</summary>
sealed unsafe class ShaderProgram : IDisposable
{
    readonly uint id;
    readonly Dictionary<string, int> places = [];

    /// <summary>Files that have no version of their own get <c>common.glsl</c> in front.</summary>
    /// <param name="vertex">File name without <c>.vert.glsl</c>.</param>
    /// <param name="pixel">File name without <c>.frag.glsl</c>.</param>
    /// <param name="defines">Words that switch parts of the files on.</param>
    public ShaderProgram(string vertex, string pixel, params ReadOnlySpan<string> defines)
    {
        id = Compile(Define(ReadCode(vertex + ".vert.glsl"), defines), Define(ReadCode(pixel + ".frag.glsl"), defines));
        if (id == 0 || id == Rlgl.GetShaderIdDefault())
            throw new InvalidOperationException($"The shader {vertex} + {pixel} doesn't compile on this graphics card; the lines above say why.");
    }

    public void Use() => Rlgl.EnableShader(id);

    public void Set(string name, float value) => Set(name, &value, ShaderUniformDataType.Float);

    public void Set(string name, Vector2 value) => Set(name, &value, ShaderUniformDataType.Vec2);

    public void Set(string name, Vector3 value) => Set(name, &value, ShaderUniformDataType.Vec3);

    public void Set(string name, Vector4 value) => Set(name, &value, ShaderUniformDataType.Vec4);

    /// <summary>Which texture slot a sampler reads.</summary>
    public void SetSlot(string name, int slot) => Set(name, &slot, ShaderUniformDataType.Int);

    public void Set(string name, ReadOnlySpan<Vector4> values)
    {
        fixed (Vector4* data = values)
            Set(name, data, ShaderUniformDataType.Vec4, values.Length);
    }

    /// <summary>For row vectors, as everywhere in the game; the shaders multiply from the left.</summary>
    public void Set(string name, in Matrix4x4 value)
    {
        int place = PlaceOf(name);
        if (place >= 0)
            Rlgl.SetUniformMatrix(place, Matrix4x4.Transpose(value));
    }

    public void Dispose() => Rlgl.UnloadShaderProgram(id);

    void Set(string name, void* value, ShaderUniformDataType type, int count = 1)
    {
        int place = PlaceOf(name);
        if (place >= 0)
            Rlgl.SetUniform(place, value, (int)type, count);
    }

    int PlaceOf(string name)
    {
        if (!places.TryGetValue(name, out int place))
        {
            fixed (byte* text = Encoding.UTF8.GetBytes(name + '\0'))
                place = Rlgl.GetLocationUniform(id, (sbyte*)text);
            places.Add(name, place);
        }

        return place;
    }

    static uint Compile(string vertex, string pixel)
    {
        fixed (byte* vertexText = Encoding.UTF8.GetBytes(vertex + '\0'), pixelText = Encoding.UTF8.GetBytes(pixel + '\0'))
            return Rlgl.LoadShaderCode((sbyte*)vertexText, (sbyte*)pixelText);
    }

    static string Define(string code, ReadOnlySpan<string> words)
    {
        int end = code.IndexOf('\n', StringComparison.Ordinal) + 1;
        foreach (string word in words)
            code = code.Insert(end, $"#define {word}\n");
        return code;
    }

    static string ReadCode(string name)
    {
        string code = ReadFile(name);
        return code.StartsWith("#version", StringComparison.Ordinal) ? code : ReadFile("common.glsl") + code;
    }

    static string ReadFile(string name)
    {
        using Stream stream = typeof(ShaderProgram).Assembly.GetManifestResourceStream("shaders/" + name)
            ?? throw new InvalidOperationException($"There is no shader file {name}.");
        using var reader = new StreamReader(stream);
        return reader.ReadToEnd();
    }
}
