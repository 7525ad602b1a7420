namespace Quenvar.Lirra.Desktop;

/// <summary>Cloth in red, scratches in green, blotches in blue: what keeps surfaces from looking like plastic.</summary>
sealed class DetailTile : IDisposable
{
    public Texture Texture { get; } = new(1, 1, [128, 128, 128, 255]);
    public void Dispose() => Texture.Dispose();
}
