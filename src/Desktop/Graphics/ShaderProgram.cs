using System.Numerics;
using System.Reflection;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Quenvar.Lirra.Desktop;

/// <summary>
/// A shader program from the files in "Shaders". Matrices are passed as System.Numerics stores them, so in the shaders a vector
/// stands to the left of its matrix.
/// </summary>
sealed unsafe class ShaderProgram : IDisposable
{
    readonly uint id;
    readonly Dictionary<string, int> places = [];
    readonly HashSet<string> materialValues = [];

    /// <summary>Compiles the program. Each define enables a part of the source.</summary>
    public ShaderProgram(string vertex, string fragment, params ReadOnlySpan<string> defines)
    {
        var head = "#version 330 core\n" + string.Concat(defines.ToArray().Select(define => $"#define {define}\n"));
        using var vertexCode = new Utf8Text(head + Source(vertex));
        using var fragmentCode = new Utf8Text(head + Source(fragment));
        id = Rlgl.LoadShaderCode(vertexCode.Pointer, fragmentCode.Pointer);
        Check.That(id != 0 && id != Rlgl.GetShaderIdDefault(), $"The shader {fragment} does not run on this graphics card.");
    }

    public static bool Exists(string name) => typeof(ShaderProgram).Assembly.GetManifestResourceInfo(name) != null;

    public void Use() => Rlgl.EnableShader(id);

    public void Set(string name, int value) => Rlgl.SetUniform(Place(name), &value, (int)ShaderUniformDataType.Int, 1);
    public void Set(string name, float value) => Rlgl.SetUniform(Place(name), &value, (int)ShaderUniformDataType.Float, 1);
    public void Set(string name, Vector2 value) => Rlgl.SetUniform(Place(name), &value, (int)ShaderUniformDataType.Vec2, 1);
    public void Set(string name, Vector3 value) => Rlgl.SetUniform(Place(name), &value, (int)ShaderUniformDataType.Vec3, 1);
    public void Set(string name, Vector4 value) => Rlgl.SetUniform(Place(name), &value, (int)ShaderUniformDataType.Vec4, 1);
    public void Set(string name, Matrix4x4 value) => Rlgl.SetUniformMatrices(Place(name), &value, 1);

    public void Set(string name, ReadOnlySpan<Matrix4x4> values)
    {
        fixed (Matrix4x4* first = values)
            Rlgl.SetUniformMatrices(Place(name), first, values.Length);
    }

    /// <summary>Sets the values of a material. Those that only an earlier material had are reset to zero.</summary>
    public void SetAll(IReadOnlyDictionary<string, Vector4> values)
    {
        foreach (var name in materialValues)
            if (!values.ContainsKey(name))
                Set(name, Vector4.Zero);
        foreach (var (name, value) in values)
        {
            materialValues.Add(name);
            Set(name, value);
        }
    }

    /// <summary>Binds a texture to a slot, and a sampler to that.</summary>
    public void Set(string name, int slot, uint texture)
    {
        Rlgl.ActiveTextureSlot(slot);
        Rlgl.EnableTexture(texture);
        Rlgl.ActiveTextureSlot(0);
        Set(name, slot);
    }

    public void Dispose() => Rlgl.UnloadShaderProgram(id);

    int Place(string name)
    {
        if (places.TryGetValue(name, out var place))
            return place;
        using var text = new Utf8Text(name);
        return places[name] = Rlgl.GetLocationUniform(id, text.Pointer);
    }

    /// <summary>Reads a shader file. A line "#include NAME" is replaced by that file.</summary>
    static string Source(string name)
    {
        using var stream = Assembly.GetExecutingAssembly().GetManifestResourceStream(name)
            ?? throw new FileNotFoundException($"There is no shader {name}.");
        using var reader = new StreamReader(stream);
        return string.Join('\n', reader.ReadToEnd().Split('\n').Select(line =>
            line.StartsWith("#include ", StringComparison.Ordinal) ? Source(line[9..].Trim()) : line));
    }

    readonly struct Utf8Text(string text) : IDisposable
    {
        public sbyte* Pointer { get; } = (sbyte*)Marshal.StringToCoTaskMemUTF8(text);
        public void Dispose() => Marshal.FreeCoTaskMem((nint)Pointer);
    }
}
