namespace Duskroll.Engine.Models;

// Objects between villages: windmill, carts, hedges, hay.
internal sealed partial class SceneryKit
{
    private void MakeWindmill()
    {
        var (foot, top) = (_width / 2, _width * 0.34f);
        _mesh.At(new(0, 0, 0), new(-90, 22.5f, 0)).Paint(_stone).Lathe(
            [new(foot * 1.04f, 0), new(foot * 1.01f, 0.9f), new(foot * 0.97f, 0.9f)], 8);
        _mesh.Paint(_paint).Lathe(
            [new(foot * 0.97f, 0.9f), new(top, _height), new(top * 1.12f, _height), new(top * 1.12f, _height + 0.25f)], 8);
        _mesh.Paint(_trim).Lathe(
            [new(top * 1.22f, _height + 0.2f), new(top * 0.95f, _height + 1.1f), new(top * 0.4f, _height + 1.9f), new(0, _height + 2.1f)],
            8);
        MakeDoor(new(0, 0.1f, foot * 0.93f));
        MakeWindow(new(0, _height * 0.55f, Maths.Lerp(foot, top, 0.5f) * 0.93f), 0);
        MakeWindow(new(Maths.Lerp(foot, top, 0.7f) * 0.93f, _height * 0.72f, 0), 90);
        Hub = new Vector3(0, _height + 0.6f, top + 0.9f);
        Wheel = new MeshBuilder { Coarse = _mesh.Coarse, Tolerance = _mesh.Tolerance, Blank = _mesh.Blank, Bevel = 0.04f };
        Wheel.At(0, 0, 0).Paint(_darkWood).Rod(0.22f, 1.8f, 8);
        for (var sail = 0; sail < 4; sail++)
        {
            var turn = (sail * 90) + 22;
            var way = Vector3.Transform(Vector3.UnitY, Maths.Euler(0, 0, turn));
            var side = Vector3.Transform(Vector3.UnitX, Maths.Euler(0, 0, turn));
            var length = _height * 0.62f;
            Put(way * length / 2, 0.5f).Box(0.16f, length, 0.12f, 0.01f);
            Put((way * length * 0.58f) + (side * 0.62f), 0.5f).Paint(new Color(0xCDBB97)).Box(1, length * 0.78f, 0.05f, 0);
            Wheel.Paint(_darkWood);
            for (var bar = 0; bar < 5; bar++)
                Put((way * length * (0.22f + (bar * 0.18f))) + (side * 0.55f), 0.55f).Box(1.3f, 0.07f, 0.05f, 0);

            MeshBuilder Put(Vector3 place, float ahead) => Wheel.At(place + new Vector3(0, 0, ahead), new(0, 0, turn));
        }
        Solids.Add(new Block(new(0, _height / 2, 0), new(_width * 0.9f, _height, _width * 0.9f)));
    }

    private void MakeCart()
    {
        const float Bed = 0.85f;
        At(0, Bed, 0).Paint(_paint).Box(_width * 0.72f, 0.12f, _length * 0.66f, 0.01f);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            _mesh.At(new(side * _width * 0.38f, Bed + 0.3f, 0), new(0, 0, -side * 12)).Paint(Vary(_paint))
                .Box(0.07f, 0.6f, _length * 0.66f, 0.01f);
            _mesh.At(new(side * _width * 0.46f, 0.6f, 0), new(0, 90, 0)).Paint(_darkWood).Lathe(
                [new(0.5f, -0.06f), new(0.6f, -0.06f), new(0.6f, 0.06f), new(0.5f, 0.06f), new(0.5f, -0.06f)], 12);
            for (var spoke = 0; spoke < 4; spoke++)
                _mesh.At(new(side * _width * 0.46f, 0.6f, 0), new(spoke * 45, 0, 0)).Box(0.05f, 1.08f, 0.06f, 0);
            // The shafts rest on the ground.
            _mesh.At(new(side * _width * 0.2f, Bed * 0.56f, _length * 0.46f), new(24, 0, 0)).Box(0.08f, 0.08f, _length * 0.42f, 0);
        }
        At(0, Bed + 0.5f, -0.1f).Paint(_trim).Blob(new(_width * 0.86f, _height * 0.55f, _length * 0.68f), 0.1f, _random);
        StopAll(0.86f);
    }

    private void MakeHedge()
    {
        _mesh.At(new(0, _height * 0.14f, 0), default).Paint(_trim).Add(
            Solid.Loft(Solid.Rectangle(_width, _length), -_height * 0.16f, Solid.Rectangle(_width * 0.66f, _length), _height * 0.2f),
            0.06f);
        var bushes = Math.Max(2, (int)MathF.Round(_length / 1.15f));
        for (var i = 0; i < bushes; i++)
        {
            var z = (((i + 0.5f) / bushes) - 0.5f) * _length;
            var size = _height * _random.Range(0.72f, 0.9f);
            At(_random.Range(-0.15f, 0.15f), _height * _random.Range(0.56f, 0.64f), z)
                .Paint(MeshBuilder.Scale(_paint, _random.Range(0.86f, 1.12f)))
                .Blob(new(_width * _random.Range(0.85f, 1.05f), size, 1.75f), 0.13f, _random, coarse: i % 2 == 1);
        }
        StopAll();
    }

    private void MakeHayBale()
    {
        _mesh.At(new(0, _height / 2, 0), default).Paint(_paint).Lathe(
            [new(0, -_length / 2), new(_height * 0.2f, -_length / 2), new(_height * 0.46f, -_length / 2),
                new(_height / 2, -_length * 0.42f),
            new(_height / 2, _length * 0.42f), new(_height * 0.46f, _length / 2), new(_height * 0.2f, _length / 2), new(0, _length / 2)],
            12, (part, side) => part is 0 or 6 ? 0.8f : part is 1 or 5 ? 0.93f : side % 2 == 0 ? 0.97f : 1.03f);
        _mesh.Paint(_trim);
        foreach (var place in (ReadOnlySpan<float>)[-0.22f, 0.22f])
            _mesh.At(new(0, _height / 2, place * _length), default).Lathe(
                [new(_height * 0.505f, -0.03f), new(_height * 0.505f, 0.03f)], 12);
        StopAll(0.94f);
    }

    private void MakeWoodpile()
    {
        const float Radius = 0.17f;
        var (rows, logs) = ((int)(_height / (Radius * 1.8f)), (int)(_length / (Radius * 2.1f)));
        for (var row = 0; row < rows; row++)
        {
            for (var i = 0; i < logs - (row % 2); i++)
            {
                var place = new Vector3(
                    _random.Range(-0.06f, 0.06f), (row + 0.5f) * _height / rows,
                    (i + 0.5f + (row % 2 / 2f) - (logs / 2f)) * _length / logs);
                _mesh.At(place, new(0, 90, 0)).Paint(Vary(_paint)).Lathe(
                    [new(0, -_width / 2), new(Radius, -_width / 2), new(Radius, _width / 2), new(0, _width / 2)],
                    6, (part, _) => part == 1 ? 0.72f : 1.2f);
            }
        }
        foreach (var end in (ReadOnlySpan<int>)[-1, 1])
            At(0, _height * 0.55f, end * ((_length / 2) + 0.05f)).Paint(_darkWood).Box(0.12f, _height * 1.1f, 0.1f, 0.01f);
        StopAll();
    }

    private void MakeStall()
    {
        At(0, 0.85f, 0).Paint(_paint).Box(_width * 0.92f, 0.08f, _length * 0.6f, 0.01f);
        At(0, 0.45f, -_length * 0.1f).Paint(MeshBuilder.Scale(_paint, 0.8f)).Box(_width * 0.88f, 0.8f, _length * 0.36f, 0.01f);
        foreach (var (x, z) in (ReadOnlySpan<(int, int)>)[(-1, -1), (1, -1), (-1, 1), (1, 1)])
            At(x * _width * 0.47f, (_height - (z * 0.2f)) / 2, z * _length * 0.42f).Paint(_darkWood)
                .Box(0.09f, _height - (z * 0.2f), 0.09f, 0);
        const int Stripes = 6;
        for (var i = 0; i < Stripes; i++)
        {
            _mesh.At(new((((i + 0.5f) / Stripes) - 0.5f) * _width * 1.06f, _height, 0), new(11, 0, 0))
                .Paint(i % 2 == 0 ? _trim : new Color(0xCBBE9F)).Box(_width * 1.06f / Stripes, 0.05f, _length * 1.1f, 0);
        }
        for (var i = 0; i < 5; i++)
        {
            At((i - 2) * _width * 0.18f, 1, _random.Range(-0.1f, 0.2f)).Paint(i % 2 == 0 ? new Color(0xB06A32) : new Color(0x7E8B3C))
                .Blob(new(0.5f, 0.34f, 0.5f), 0.16f, _random, coarse: true);
        }
        StopAll(0.9f);
    }

    private void MakeSignpost()
    {
        At(0, _height / 2, 0).Paint(_paint).Box(0.14f, _height, 0.14f, 0.02f);
        for (var i = 0; i < 3; i++)
        {
            var turn = (i * 110) + _random.Range(0, 40);
            var way = Vector3.Transform(Vector3.UnitX, Maths.Euler(0, turn, 0));
            _mesh.At(new Vector3(0, _height - 0.25f - (i * 0.34f), 0) + (way * 0.5f), new(0, turn, 0)).Paint(Vary(_trim))
                .Box(1.15f, 0.24f, 0.05f, 0.01f);
        }
        StopAll();
    }

    private void MakeReeds()
    {
        for (var i = 0; i < 9; i++)
        {
            var turn = new Vector3(_random.Range(-14, 14), _random.Range(0, 360), _random.Range(-14, 14));
            var height = _height * _random.Range(0.6f, 1.1f);
            var place = new Vector3(_random.Range(-0.5f, 0.5f) * _width, height * 0.46f, _random.Range(-0.5f, 0.5f) * _length);
            _mesh.At(place, turn).Paint(MeshBuilder.Scale(_paint, _random.Range(0.85f, 1.1f))).Add(
                Solid.Loft(Solid.Rectangle(0.13f, 0.05f), -height / 2, Solid.Rectangle(0.02f, 0.02f), height / 2), 0);
            if (i % 3 == 0)
                _mesh.At(place + new Vector3(0, height * 0.42f, 0), turn).Paint(_trim).Box(0.08f, 0.3f, 0.08f, 0);
        }
    }
}
